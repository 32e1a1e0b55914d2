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
#include "app/views/city/cityviews.h"
#include "rules/army/soldiermanager.h"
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

// From the left; the first place is the country's. Guides point at these places.
constexpr float step = 90;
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

bool IsBuilt(int function) { return City().LevelOfFunc(function) > 0; }

void Open(const Target& target) {
    if (target.opensWith && !IsFuncOpen(target.opensWith)) return FloatMsg("功能暂未开启", false);
    if (!target.opensWith && !target.always && !IsBuilt(target.function))
        return FloatMsg(GetDesc("{1}尚未建造", City().BuildingOfFunc(target.function).Text("name")), false);
    CityViews().OpenFuncView(target.function);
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
        case CityMgr::BuildingFunc_Hall:
            return City().HaveBuildingCanBuild();
        case CityMgr::BuildingFunc_Storage:
            return Items().HaveItemNew();
        case CityMgr::BuildingFunc_Team:
            return Teams().HaveTeamAddSoldier() || Teams().HavaSoldierCanUpgrade();
        case CityMgr::BuildingFunc_Embassy:
            return AllianceNews::IsHaveNews();
        case CityMgr::BuildingFunc_Blacksmith:
            return IsHaveDot("bag.uiequipshop");
        default:
            return false;
    }
}

// On the war map the player is in his country already; from elsewhere the war's gate comes first.
void QuickBar::OpenCountry() {
    if (!IsFuncOpen(GuideMgr::FuncDef_Transport)) return FloatMsg("需要开启世界地图", false);
    if (isOnWarMap_) return void(AppStatic->enterScene(countryPanel));
    CheckHaveCountry(bar_, [this] {
        AskServer(bar_, MSG_TAG::War_VisitCountryOnce, {}, [] { AppStatic->enterScene(countryPanel); });
    });
}

struct QuickBar::Way {
    const Target* target;  // none: the country's
    ViewPtr view;
};

QuickBar::QuickBar(Node& bar) : bar_(bar) {
    Add(nullptr, 0, "国家", "mark/flag", 0, [this] { OpenCountry(); });
    float x = 0;
    for (const Target& target : targets) {
        x += step;
        Add(&target, x, target.label, target.icon, target.function, [&target] { Open(target); });
    }
    SetFrequenceCall(bar, 1, [this] { Refresh(isOnWarMap_); });
}

void QuickBar::Add(const Target* target, float x, const char* label, const char* icon, int function,
                   std::function<void()> open) {
    ViewPtr view = AppStatic->createView("base.view.uiemptyview", "ui/worldmap/map_main_funcbutton.csb");
    view->getResourceNode()->SetAnchor({0, 0});
    view->SetPosition(x, 0);
    SetIcon(*view->Bound("iconSpr"), icon);
    dynamic_cast<Text&>(*view->Bound("nameNode")).SetText(GetDesc(label));
    auto& button = dynamic_cast<Button&>(*view->Bound("btComp"));
    button.SetName("func_" + std::to_string(function));
    button.OnClick(std::move(open));
    bar_.AddChild(view);
    ways_.push_back(std::make_shared<Way>(Way{target, view}));
}

Node& QuickBar::ButtonOf(int function) const {
    for (const auto& way : ways_)
        if (way->target && way->target->function == function) return *way->view->Bound("btComp");
    throw std::logic_error("the quick bar has no button for function " + std::to_string(function));
}

void QuickBar::Refresh(bool isOnWarMap) {
    isOnWarMap_ = isOnWarMap;
    for (const auto& way : ways_) {
        const Target* target = way->target;
        const bool open = !target             ? IsFuncOpen(GuideMgr::FuncDef_Transport)
                          : target->opensWith ? IsFuncOpen(target->opensWith)
                                              : target->always || IsBuilt(target->function);
        GrayNode(*way->view->Bound("btComp"), !open);
        way->view->Bound("sprDot")->SetVisible(target ? IsDotOn(target->function) : IsHaveDot(countryPanel));
    }
}
