#include "app/views/war/teamrow.h"

#include "app/controls/binding.h"
#include "app/controls/colorutil.h"
#include "app/controls/listening.h"
#include "app/controls/measuredbox.h"
#include "app/controls/rowplaces.h"
#include "app/controls/timeutil.h"
#include "app/views/combat/layoutsize.h"
#include "app/views/hero/heroparts.h"
#include "app/views/team/tiredness.h"
#include "app/views/war/teampicker.h"
#include "base/log.h"
#include "engine/action.h"
#include "record/army.h"
#include "rules/army/soldiermanager.h"

using namespace engine;

std::string MarchTime(int64_t seconds) {
    return DescTime("hhmmss", seconds, {.skipZero = true, .maxUnits = 2});
}

void TeamRow::onCreate(CallArgs) {
    AdoptLayoutSize(*this);
    if (ndHero) head_ = AddHeroHead(*ndHero);
    imgBusy->SetVisible(false);
    restY_ = ndSel->Position().y;
    plateX_ = lbTimeBg->Position().x;
    for (Node* hidden : {&*lbTiredFull, &*lbTimeBg, &*ndNotSel, &*lbTired.AsNode(), &*lbLocate.AsNode(),
                         &*btTiredHint.AsNode()})
        hidden->SetVisible(false);
    if (const NodePtr busy = BoundNode("imgBusy")) busy->SetVisible(false);
}

void TeamRow::OnTap(std::function<void()> tapped) {
    lyBg->OnClick(std::move(tapped));
    if (restY_ >= 0) return;
    const auto mark = New<Widget>();
    const Rect box = BoxWithDescendants(*ndSel);
    mark->SetAnchor({0, 0});
    mark->SetPosition(box.x, box.y);
    mark->SetSize({box.width, box.height});
    mark->OnClick([this] { lyBg->Click(); });
    ndSel->AddChild(mark);
}

void TeamRow::PrepareForList() {
    // Centers the card horizontally and places it at the lower edge of the list. The selection mark needs the
    // room above the card.
    SetAnchor({0, 0});
    const Vec2 foot = ToLocal(lyBg->ToWorld({lyBg->GetSize().width / 2, 0}));
    SetPosition(TeamPicker::cellWidth / 2 - foot.x, -foot.y);
    soldiers.IgnoreTouches();
    lyBg->SetTouchEnabled(false);
}

void TeamRow::ShowTeam(const PtrTo<record::team>& team) {
    const auto hero = GetRecord<record::hero>(team->heroId());
    if (!hero) return printMismatch("can't find team hero %d", team->heroId());
    if (head_) head_->Update(hero);
    if (heroIcon) ShowHeroWithPortrait(*this, *heroIcon, HeroFactsOf(hero));
    ShowTroops(soldier, *team);
    for (int place = 1; place <= soldier.Count(); ++place) {
        const bool isEmpty =
            OneRecord<record::teamsoldier>({.teamId = team->dataId(), .pos = place, .amount = 0}) != nullptr;
        // Sticky, so that it stays grey when the whole card is shown in colour again.
        GrayNode(soldier[place].Root(), isEmpty, true, isEmpty);
    }
    SetLocalString(*lbFightPower, Soldiers().GetTeamFightPower(team->dataId()));
    // Queued, since many cards at once would delay the frame in which a panel opens.
    DelayCallQueue(WeakCallback([this, team] { soldiers.ShowTeam(team); }));
}

void TeamRow::ShowChosen(bool chosen) {
    if (restY_ >= 0) return ndSel->SetVisible(chosen);  // in some layouts the mark lies on the card
    constexpr int slideTag = 1;
    ndSel->SetVisible(true);
    const float y = chosen ? 0 : restY_;
    if (ndSel->Position().y == y && !ndSel->IsRunningAction(slideTag)) return;
    ndSel->StopAction(slideTag);
    ndSel->Run(MoveTo(0.3, {ndSel->Position().x, y}), slideTag);
}

void TeamRow::ShowRefusal(const std::string& reason) {
    ndNotSel->SetVisible(!reason.empty());
    lbGrayDesc->SetText(reason);
    if (IsPlacedByParent(*lbGrayDesc)) return;
    constexpr float edges = 32;
    const Size plate{lbGrayDesc->Box().width + edges, ndNotSel->GetSize().height};
    ndNotSel->SetSize(plate);
    const Vec2 middle = lbGrayDesc->Parent()->ToLocal(ndNotSel->ToWorld({plate.width / 2, plate.height / 2}));
    const Rect text = lbGrayDesc->Box();
    lbGrayDesc->SetPosition(lbGrayDesc->Position() + middle -
                            Vec2{text.x + text.width / 2, text.y + text.height / 2});
}

// Shows the travel time. A plate that doesn't grow with its text is moved to make room for it.
void TeamRow::ShowMarchTime(int64_t seconds) {
    lbTime->SetText(MarchTime(seconds));
    if (IsPlacedByParent(*lbTime)) return;
    lbTimeBg->SetPosition(plateX_ - (lbTimeBg->Box().width + lbTime->Box().width) / 2,
                          lbTimeBg->Position().y);
}

void TeamRow::ShowTiredness(const PtrTo<record::team>& team, int64_t limit) {
    const int64_t points = TiredPoints(team->tiredTime());
    lbTired->SetVisible(points > 0);
    SetLocalString(*lbTired, points);
    lbTiredFull->SetVisible(limit > 0 && points >= limit);
    btTiredHint->SetVisible(true);
    btTiredHint->OnClick([this, team] { ClearTiredness(*this, team); });
}
