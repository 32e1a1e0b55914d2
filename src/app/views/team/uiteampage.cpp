#include "app/views/team/uiteampage.h"

#include "app/controls/app.h"
#include "app/controls/binding.h"
#include "app/controls/feedback.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/layoutlook.h"
#include "app/controls/pager.h"
#include "app/controls/usedplaces.h"
#include "engine/action.h"
#include "engine/engine.h"
#include "engine/scene.h"
#include "record/army.h"
#include "rules/army/soldiermanager.h"
#include "rules/army/teamchanges.h"
#include "rules/army/teammgr.h"
#include "rules/tables/localization.h"
#include "rules/tasks/strengthening.h"

using namespace engine;

void UITeamPage::onCreate(CallArgs args) {  // args: the team's place, from 1
    m_nTeamIdx = static_cast<int>(args[0].Int());
    for (Node& light : imageHighlight) {
        light.SetVisible(false);
        light.Run(Forever(Sequence({FadeTo(0.5, 128), FadeTo(0.5, 255)})));
    }
    nodeTeamHero = AddHeroHead(*nodeHero);
    for (int place = 1; place <= nodeSoldier.Count(); ++place) {
        cards.push_back(AppStatic->createViewAs<UITeamPageSoldier>("team.uiteamsoldier"));
        PutInto(nodeSoldier[place], cards.back());
    }
    nodeLineup->AddChild(lineup);
    viewHomeSoldier = AppStatic->createViewAs<UIHomeSoldierList>("team.uihomesoldierlist",
                                                                 WeakCallback([this] { registerTouch(); }));
    PutInto(*nodeSelectList, viewHomeSoldier);
    RegisterGuidePlace(*this, "hero",
                       [this](int64_t) { return team ? GuidePlace{} : GuidePlace{nodeHero->Self()}; });
    RegisterGuidePlace(*this, "leader", [this](int64_t) {
        return team && FindImprovementTarget(Improvement::ReplaceHero) == team->dataId()
                   ? GuidePlace{nodeHero->Self()}
                   : GuidePlace{};
    });
    RegisterGuidePlace(*this, "fill", [this](int64_t) {
        const bool canFill =
            team && CanReceiveSoldiers(team) && !PlanRefill(formation, team).additions.empty();
        const NodePtr button =
            canFill ? FindVisibleNode(*engine::TheEngine().RunningScene(), "btnOpt_2") : nullptr;
        return GuidePlace{button};
    });
    RegisterGuidePlace(*this, "outgrown", [this](int64_t) {
        if (!team || IsCanAutoAdd()) return GuidePlace{};
        if (const int place = Teams().PlaceWithVeteransToRaise(team))
            return GuidePlace{cards[static_cast<size_t>(place - 1)]->GetTouchNode().Self()};
        const auto waiting = Teams().ReserveVeteransToRaise(team);
        return waiting ? StackOf(*waiting) : GuidePlace{};
    });
    Refresh();
}

GuidePlace UITeamPage::StackOf(const Formation::Kind& kind) const {
    const auto isIt = [&kind](const Formation::Troop& stack) { return stack.kind == kind; };
    for (const auto& card : viewHomeSoldier->Cards())
        if (card->IsVisible() && card->homeSoldierData && isIt(*card->homeSoldierData))
            return {card->GetTouchNode().Self()};
    const auto page =
        std::ranges::find_if(pages, [&](const auto& stacks) { return std::ranges::any_of(stacks, isIt); }) -
        pages.begin();
    if (page == homeSoldierPage) return {.show = [] {}};  // the hand waits until the card has been created
    return {(page < homeSoldierPage ? viewHomeSoldier->btSwapLeft : viewHomeSoldier->btSwapRight)->Self()};
}

void UITeamPage::SetTeamIndex(int place) {
    StopSoldierAnimation();
    m_nTeamIdx = place;
    Refresh();
}

void UITeamPage::Refresh() {
    const KeepCurrent kept(*this, [this] { Refresh(); });
    UpdateTeam();
    onUpdate();
}

void UITeamPage::ResetTempData() {
    if (lockData == 0) formation.LoadFromRecords();
}

void UITeamPage::UpdateTeam() {
    ResetTempData();
    team = OneRecord<record::team>({.pos = m_nTeamIdx});
    hero = team ? GetRecord<record::hero>(team->heroId()) : nullptr;
    capacity = team ? static_cast<double>(Teams().SlotCapacity(team)) : 0;
    nodeTeamHero->Update(hero, {.onClick = [this] { SwitchHero(); }, .busy = true, .addable = true});
    ShowTroops();
    ShowPower();
    ShowState();
}

void UITeamPage::ShowTroops() {
    const Formation::Troops& troops = formation.Of(team);
    std::vector<int64_t> locks = formation.PlaceUnlockLevels(team);
    for (int place = 1; place <= HideUnusedAndCountUsed(nodeSoldier, locks.size()); ++place) {
        UITeamPageSoldier& card = *cards[static_cast<size_t>(place - 1)];
        auto troop = troops.find(place);
        card.SetVisible(troop != troops.end() && place != draggedPlace);
        if (troop != troops.end()) card.Show(troop->second, capacity, hero);
        int64_t lock = locks[static_cast<size_t>(place - 1)];
        imgLock[place].Root().SetVisible(lock != 0);
        SetLocalString(*imgLock[place].lbLock, std::max<int64_t>(0, lock));
    }
    lineup->Show(troops, hero);
}

void UITeamPage::ShowPower() {
    const KeepCurrent kept(*this, [this] { ShowPower(); });
    power.Show(team ? Soldiers().GetTeamFightPower(team->dataId()) : 0);
}

void UITeamPage::onUpdate() {
    ResetTempData();
    auto size =
        static_cast<size_t>(std::min(viewHomeSoldier->Size(), UsesNewDesign(*nodeSelectList) ? 12 : 14));
    pages.assign(1, {});
    for (const Formation::Troop& stack : formation.TroopsInReserve()) {
        if (pages.back().size() == size) pages.emplace_back();
        pages.back().push_back(stack);
    }
    SetSwapDataAction({.view = *viewHomeSoldier,
                       .left = *viewHomeSoldier->btSwapLeft,
                       .right = *viewHomeSoldier->btSwapRight,
                       .count = static_cast<int>(pages.size()),
                       .show =
                           [this](int page) {
                               homeSoldierPage = page;
                               viewHomeSoldier->Update(pages[static_cast<size_t>(page)], hero);
                           },
                       .start = std::min(homeSoldierPage, static_cast<int>(pages.size()) - 1),
                       .managesArrows = true});
}

void UITeamPage::SwitchHero() {
    if (team && !TeamState::Of(*team).IsFree()) return FloatMsg("队伍正在忙碌中", false);
    AppStatic->createView("team.uiteamcreate", team, m_nTeamIdx);
}

const script::Methods* UITeamPage::ScriptMethods() const {
    static const script::Methods methods{{{"AutoAdd", script::Method<&UITeamPage::AutoAdd>},
                                          {"IsCanAutoAdd", script::Method<&UITeamPage::IsCanAutoAdd>},
                                          {"SwitchHero", script::Method<&UITeamPage::SwitchHero>}},
                                         ViewBase::ScriptMethods()};
    return &methods;
}

namespace {
const ViewClass teamPageView{"team.uiteampage", {.layout = "ui/troops/troops_troops.csb"}, Make<UITeamPage>};
}
