#include "app/views/worldmap/ui/quickbar.h"

#include "app/controls/app.h"
#include "app/controls/askserver.h"
#include "app/controls/colorutil.h"
#include "app/controls/feedback.h"
#include "app/controls/listening.h"
#include "app/controls/portraitutil.h"
#include "app/controls/tab.h"
#include "app/models/alliancenews.h"
#include "app/models/campaignmap/warentry.h"
#include "app/models/guide/guidemgr.h"
#include "app/models/guide/guideplaces.h"
#include "app/views/base/animationutil.h"
#include "app/views/city/cityviews.h"
#include "engine/action.h"
#include "native/tags/war.h"
#include "rules/army/soldiermanager.h"
#include "rules/army/teamchanges.h"
#include "rules/army/teammgr.h"
#include "rules/city/citymgr.h"
#include "rules/economy/itemmanager.h"
#include "rules/economy/tavernmgr.h"
#include "rules/hero/heromanager.h"
#include "rules/tables/localization.h"

using namespace engine;

struct Target {
    int function;
    const char *label, *icon, *view;
    int opensWith = 0;  // a function of the game; else the building must stand
    bool always = false;
};

namespace {

constexpr const char* countryPanel = "war.country.uicountry";
constexpr int unfolding = -1;  // no function: shows the ways that the war map folds

// From the left, behind the country's place. What isn't open yet leaves no gap.
constexpr float step = 90, narrowStep = 78;
const Target targets[] = {
    {CityMgr::BuildingFunc_Tavern, "酒馆", "city/icon_tavern", "tavern.uitavern", GuideMgr::FuncDef_Tavern},
    {CityMgr::BuildingFunc_Barrack, "学院", "city/icon_camp", "barrack.barrackscene",
     GuideMgr::FuncDef_Barrack},
    {CityMgr::BuildingFunc_Hero, "英雄", "city/icon_heroes", "hero.uiherolist", 0, true},
    {CityMgr::BuildingFunc_Soldier, "士兵", "city/icon_barracks", "soldier.uisoldierlist", 0, true},
    {CityMgr::BuildingFunc_Blacksmith, "宝物", "city/icon_smithy", "bag.uiequipshop"},
    {CityMgr::BuildingFunc_Team, "部队", "city/icon_drill", "team.uiteam", 0, true},
    {CityMgr::BuildingFunc_Storage, "背包", "city/icon_storage", "bag.uibag"},
    {CityMgr::BuildingFunc_Embassy, "联盟", "city/icon_embassy", "alliance.uialliancelist"}};

bool IsOpen(const Target& target) {
    return target.always ||
           (target.opensWith ? IsFuncOpen(target.opensWith) : City().LevelOfFunc(target.function) > 0);
}

}  // namespace

bool IsDotOn(int function) {
    switch (function) {
        case CityMgr::BuildingFunc_Tavern:
            return IsFuncOpen(GuideMgr::FuncDef_Tavern) && GetManager<TavernMgr>().HaveFreeTimes();
        case CityMgr::BuildingFunc_Barrack:
            return IsFuncOpen(GuideMgr::FuncDef_Barrack) && IsHaveDot("barrack.barrackdraw");
        case CityMgr::BuildingFunc_Hero:
            return Heroes().HaveHeroCanUpStar() || Heroes().HaveHeroCanUpSkill() ||
                   Heroes().HaveHeroCanTrain() || IsHaveDot("hero.uiherolist");
        case CityMgr::BuildingFunc_Soldier:
            return Soldiers().HaveSoldierCanUpgrade() || Soldiers().HaveSoldierUnlockRare() ||
                   Soldiers().HaveSoldierCanUpgradeUniteSkill();
        case CityMgr::BuildingFunc_Hall: return City().HaveBuildingCanBuild();
        case CityMgr::BuildingFunc_Storage: return Items().HaveItemNew();
        case CityMgr::BuildingFunc_Team:
            return Teams().HaveTeamAddSoldier() || Teams().HavaSoldierCanUpgrade();
        case CityMgr::BuildingFunc_Embassy: return AllianceNews::IsHaveNews();
        case CityMgr::BuildingFunc_Blacksmith: return IsHaveDot("bag.uiequipshop");
        default: return false;
    }
}

// On the war map the player is in his country already; from elsewhere the war's gate comes first.
void QuickBar::OpenCountry() {
    if (isOnWarMap_) return void(AppStatic->enterScene(countryPanel));
    CheckHaveCountry(bar_, [this] {
        AskServer(bar_, MSG_TAG::War_VisitCountryOnce, {}, [] { AppStatic->enterScene(countryPanel); });
    });
}

struct QuickBar::Way {
    int function;
    const char *label, *icon;
    std::string name;
    std::function<bool()> isOpen, hasDot;
    std::function<void()> open;
    bool folds = false;  // the war map needs its place for cities
    bool wasClosed = false;
    ViewPtr view = nullptr;
};

QuickBar::QuickBar(Node& bar) : bar_(bar) {
    Add({0, "国家", "mark/crown", "func_0", [] { return IsFuncOpen(GuideMgr::FuncDef_Transport); },
         [] { return IsHaveDot(countryPanel); }, [this] { OpenCountry(); }});
    for (const Target& target : targets)
        Add({target.function, target.label, target.icon, "func_" + std::to_string(target.function),
             [&target] { return IsOpen(target); }, [&target] { return IsDotOn(target.function); },
             [this, &target] {
                 Unfold(false);
                 CityViews().OpenFuncView(target.function);
             },
             target.function != CityMgr::BuildingFunc_Team});
    Add({unfolding, "更多", "mark/more", "btUnfold", [this] { return isOnWarMap_; },
         [this] {
             return std::ranges::any_of(
                 ways_, [this](const auto& way) { return IsFolded(*way) && way->isOpen() && way->hasDot(); });
         },
         [this] { Unfold(!isUnfolded_); }});
    SetFrequenceCall(bar, 1, [this] { Refresh(isOnWarMap_); });
    OfferGuidePlace(bar, "revival", [this](int64_t) {
        return TeamToRevive() ? GuidePlace{ButtonOf(CityMgr::BuildingFunc_Team).Self()} : GuidePlace{};
    });
}

void QuickBar::Add(Way way) {
    way.view = AppStatic->createView("base.view.uiemptyview", "ui/worldmap/map_main_funcbutton.csb");
    way.view->getResourceNode()->SetAnchor({0, 0});
    SetIcon(*way.view->Bound("iconSpr"), way.icon);
    dynamic_cast<Text&>(*way.view->Bound("nameNode")).SetText(GetDesc(way.label));
    auto& button = dynamic_cast<Button&>(*way.view->Bound("btComp"));
    button.SetName(way.name);
    button.OnClick(way.open);
    bar_.AddChild(way.view);
    ways_.push_back(std::make_shared<Way>(std::move(way)));
}

Node& QuickBar::ButtonOf(int function) const {
    for (const auto& way : ways_)
        if (way->function == function)
            return IsFolded(*way) ? ButtonOf(unfolding) : *way->view->Bound("btComp");
    throw std::logic_error("the quick bar has no button for function " + std::to_string(function));
}

bool QuickBar::IsFolded(const Way& way) const { return isOnWarMap_ && !isUnfolded_ && way.folds; }

void QuickBar::Unfold(bool unfolds) {
    if (!isOnWarMap_ || isUnfolded_ == unfolds) return;
    isUnfolded_ = unfolds;
    const Vec2 fold = ButtonOf(unfolding).Parent()->Position();
    std::vector<Vec2> before;
    for (const auto& way : ways_) before.push_back(way->folds ? fold : way->view->Position());
    Refresh(true);
    constexpr double slide = 0.15;
    for (size_t i = 0; i < ways_.size(); ++i) {
        ViewBase& view = *ways_[i]->view;
        if (!view.IsVisible()) continue;
        const Vec2 place = view.Position();
        view.SetPosition(before[i]);
        view.Run(MoveTo(slide, place));
    }
    Guides().Trigger();
}

void QuickBar::Refresh(bool isOnWarMap) {
    if (isOnWarMap_ != isOnWarMap) isUnfolded_ = false;
    isOnWarMap_ = isOnWarMap;
    float x = 0;
    for (const auto& way : ways_) {
        const bool isOpen = way->isOpen(), shows = isOpen && !IsFolded(*way);
        const bool hasOpened = std::exchange(way->wasClosed, !isOpen) && isOpen && way->function != unfolding;
        if (hasOpened && shows && !way->view->IsVisible())
            PopIn(*way->view->Bound("btComp"), 0);  // else a guide has shown it
        if (!way->view->IsActing()) way->view->SetPosition(x, 0);
        way->view->SetVisible(shows);
        way->view->Bound("sprDot")->SetVisible(shows && way->hasDot());
        if (shows) x += isOnWarMap ? narrowStep : step;
    }
}
