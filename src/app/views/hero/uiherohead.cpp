#include "app/views/hero/uiherohead.h"

#include "app/controls/app.h"
#include "app/controls/binding.h"
#include "app/controls/colorutil.h"
#include "app/controls/layoutlook.h"
#include "app/controls/portraitutil.h"
#include "app/controls/qualityutil.h"
#include "app/controls/readable.h"
#include "app/controls/timeutil.h"
#include "app/views/hero/heroparts.h"
#include "config/heroes.h"
#include "record/army.h"
#include "record/world.h"
#include "rules/army/teamstate.h"
#include "rules/clock/servertime.h"
#include "rules/hero/heromanager.h"
#include "rules/world/respoint.h"
#include "script/bind.h"

using namespace engine;

namespace {
void ShowPortrait(Node& node, const std::string& name, const char* animation) {
    const std::string skeleton = "skeleton/herohead/" + name;
    const bool moves = IsSkeletonExist(skeleton);
    SetSkeletonAnima(node, moves ? skeleton : "", animation);
    SetIcon(node, moves ? "" : "head/" + name, {.async = false});
}
}  // namespace

void ShowHeroPortrait(Node& node, const config::hero& tmpl, const char* animation) {
    ShowPortrait(node, "b" + tmpl.icon(), animation);
}
void ShowSmallPortrait(Node& node, const config::hero& tmpl) { ShowPortrait(node, tmpl.icon(), "idle"); }

void ClearHeroPortrait(Node& node) {
    SetSkeletonAnima(node, "");
    SetIcon(node, "");
}

namespace {
struct FigureSubstitute {
    NodePtr portrait;
};
}  // namespace

void ShowHeroFigure(Node& node, const config::hero& tmpl) {
    constexpr float portraitHeight = 100, portraitScale = 3;
    NodePtr& portrait = node.Attach<FigureSubstitute>().portrait;
    if (portrait) ClearHeroPortrait(*portrait);
    if (!tmpl) return void(SetSkeletonAnima(node, ""));
    const std::string figure = "skeleton/herowhole/" + tmpl.icon();
    if (!IsSkeletonExist(figure)) {
        SetSkeletonAnima(node, "");
        if (!portrait) {
            portrait = New<Node>();
            portrait->SetScale(portraitScale);
            portrait->SetPosition(0, portraitHeight * portraitScale / 2);
        }
        if (!portrait->Parent()) node.AddChild(portrait);
        return ShowHeroPortrait(*portrait, tmpl);
    }
    if (ShownSkeletonPath(node) == figure) return;
    SetSkeletonAnima(node, figure, "greet", node.WeakCallback([&node, figure] {
        // The node might show another hero by now.
        if (ShownSkeletonPath(node) == figure) SetSkeletonAnima(node, figure, "idle");
    }));
}

std::shared_ptr<UIHeroHead> AddHeroHead(Node& parent, float small, float artists) {
    auto head = std::dynamic_pointer_cast<UIHeroHead>(AppStatic->createView("hero.uiherohead"));
    head->SetScale(ChooseCardScale(*head->getResourceNode(), small, artists));
    PutInto(parent, head);
    return head;
}

namespace {
struct HeroCard {
    std::weak_ptr<UIHeroHead> head;
};
}  // namespace

std::shared_ptr<UIHeroHead> ShowHero(const Scope& layout, Node& holder, const script::Value& hero,
                                     float scale) {
    if (!UsesNewDesign(holder)) {
        const HeroFacts facts = HeroFactsOf(hero);
        ShowHeroPortrait(holder, facts.tmpl);
        ShowHeroDetails(layout, facts);
        return nullptr;
    }
    auto& card = holder.Attach<HeroCard>().head;
    auto head = card.lock();
    if (!head) card = head = AddHeroHead(holder, scale);
    head->Update(hero);
    return head;
}

void UIHeroHead::reCreate() {
    if (heroQuality) SetQuality(*heroQuality, 0);
    for (int i = 1; i <= heroheadbg.Count(); ++i) heroheadbg[i].SetVisible(true);
    GrayNode(*this, false);
    SetOpacity(255);
    SetVisible(true);
}

void UIHeroHead::Update(const script::Value& hero, const HeroMarks& marks) {
    heroLayout->OnClick(marks.onClick);
    heroLayout->SetTouchEnabled(static_cast<bool>(marks.onClick));
    StopTimeCountDown(*labelTimeRemain);
    for (Node* mark : {&*sprAdd, &*heroGou, &*heroDot, &*cha, &*sprNew, &*imgInTeam, &*inTeam, &*nodeBusy,
                       static_cast<Node*>(&*labelTimeRemain)})
        mark->SetVisible(false);
    bool shown = !hero.IsNil();
    if (heroQualityBG) heroQualityBG->SetVisible(shown);
    for (Node* part : {&*heroStar, &*heroLvBG, static_cast<Node*>(&*heroLevel)}) part->SetVisible(shown);
    if (shown)
        ShowHero(hero, marks);
    else
        ShowEmpty(marks);
}

void UIHeroHead::ShowHero(const script::Value& hero, const HeroMarks& marks) {
    const config::hero tmpl = Heroes().GetHeroTemplate(hero["tmplId"].Int());
    const int64_t quality = tmpl.quality();
    int64_t star = hero["star"].Int();
    ShowCutPortrait(*heroIcon, tmpl, PortraitStencil(*heroIcon, quality));
    if (heroQuality) SetQuality(*heroQuality, quality);
    for (int i = 1; i <= heroheadbg.Count(); ++i) heroheadbg[i].SetVisible(quality == i + 2);
    heroName->SetText(tmpl.name());
    heroStarNum->SetText(std::to_string(star));
    heroStar->SetVisible(star > 0);
    nostar->SetVisible(star < 1);
    SetIcon(*heroType, "herotype/" + tmpl.type(), {.async = false});
    SetLocalString(*heroLevel, hero["level"].Int());
    const bool hasLevel = hero["level"].Int() > 0;  // 0 for heroes whose level no table defines
    for (Node* part : {&*heroLvBG, static_cast<Node*>(&*heroLevel)}) part->SetVisible(hasLevel);
    constexpr float letters = 20;  // letter height of level and stars
    for (Node* mark : {&*heroLvBG, &*heroStar, &*nostar}) KeepReadable(*mark, letters);
    KeepReadable(*heroName);
    if (const float width = heroName->AreaWidth(); width > 0)
        heroName->SetArea({width, 1.4f * static_cast<float>(heroName->FontSize())}, true);
    heroGou->SetVisible(marks.checked);
    cha->SetVisible(marks.removable);
    if (auto record = hero.As<record::hero>(); record && marks.dot)
        heroDot->SetVisible(Heroes().CanHeroUpgradeStar(record) || Heroes().CanHeroUpgradeSkill(record));
    if (marks.busy || marks.inTeam) ShowBusyState(hero["dataId"].Int(), marks);
}

void UIHeroHead::ShowEmpty(const HeroMarks& marks) {
    ClearCutPortrait(*heroIcon);
    if (heroQuality) SetQuality(*heroQuality, 0);
    heroheadbg.ShowOnly(1);
    heroName->SetText("");
    heroStarNum->SetText("");
    nostar->SetVisible(false);
    SetIcon(*heroType, "");
    sprAdd->SetVisible(marks.addable);
}

void UIHeroHead::ShowBusyState(int64_t heroId, const HeroMarks& marks) {
    auto team = OneRecord<record::team>({.heroId = heroId});
    inTeam->SetVisible(marks.inTeam && team);
    if (!marks.busy) return;
    int64_t end = 0;
    if (team && TeamState::Of(*team) == TeamState(TEAM_STATUS_GATHER)) {
        end = ServerTime() +
              ResPoints().GetGatherRemainTime(record::respoint::Fields{.teamId = team->dataId()});
    } else if (auto training = OneRecord<record::herotrain>({.heroId = heroId});
               training && IsInFuture(training->endTime())) {
        end = training->endTime();
    }
    nodeBusy->SetVisible(end > 0);
    labelTimeRemain->SetVisible(end > 0);
    if (!end) return;
    auto largestUnit = [](int64_t left) {
        return DescTime("hhmmss", left,
                        {.skipZero = true, .maxUnits = 1, .words = {{"hh", "h"}, {"mm", "m"}, {"ss", "s"}}});
    };
    SetTimeCountDown(*labelTimeRemain, largestUnit, end, [this] { labelTimeRemain->SetVisible(false); });
}

const script::Methods* UIHeroHead::ScriptMethods() const {
    constexpr auto update = [](script::Object& self, script::Args args) {
        script::ObjectAs<UIHeroHead>(self).Update(
            args[0], {.onClick = script::Argument<std::function<void()>>(args, 1),
                      .checked = args[2].IsTrue(),
                      .busy = args[3].IsTrue(),
                      .addable = args[4].IsTrue(),
                      .inTeam = args[5].IsTrue(),
                      .dot = args[6].IsTrue(),
                      .removable = args[7].IsTrue()});
    };
    static const script::Methods methods{{{"Update", update}}, ViewBase::ScriptMethods()};
    return &methods;
}

namespace {
const ViewClass heroHeadView{
    "hero.uiherohead", {.layout = "ui/troops/troops_hero_node.csb", .pool = 10}, Make<UIHeroHead>};
}
