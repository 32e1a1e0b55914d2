#include "app/controls/app.h"
#include "app/controls/colorutil.h"
#include "app/controls/deliveredart.h"
#include "app/controls/feedback.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/portraitutil.h"
#include "app/models/guide/guidemgr.h"
#include "app/views/city/cityviews.h"
#include "base/format.h"
#include "config/city.h"
#include "config/heroes.h"
#include "engine/button.h"
#include "record/army.h"
#include "rules/army/barrackmgr.h"
#include "rules/army/soldiermanager.h"
#include "rules/army/teammgr.h"
#include "rules/city/citythings.h"
#include "rules/economy/tavernmgr.h"
#include "rules/hero/heromanager.h"
#include "rules/tables/localization.h"

using namespace engine;

namespace {

struct Shortcut : Scope {
    Member<Node> iconNode{*this, "iconNode"}, sprDot{*this, "sprDot"};
    Member<engine::Text> nameNode{*this, "nameNode"};
    Button& Self() const { return RootAs<Button>(); }
};

bool IsDotOn(int func) {
    switch (func) {
        case CityMgr::BuildingFunc_Tavern: return GetManager<TavernMgr>().HaveFreeTimes();
        case CityMgr::BuildingFunc_Barrack: return GetManager<BarrackMgr>().HaveFreeTimes();
        case CityMgr::BuildingFunc_Hero: return Heroes().HaveHeroCanUpStar();
        case CityMgr::BuildingFunc_Soldier: return Soldiers().HaveSoldierCanUpgrade();
    }
    return false;
}

// The city as a panel with shortcuts to the buildings' functions, in the order of the functions.
class UICityMain final : public ViewBase {
    Members<Shortcut> btQuick{*this, "btQuick"};
    Member<Button> btOutCity{*this, "btOutCity"};
    Member<Widget> teamIconBg{*this, "teamIconBg"};
    Member<Node> nodeTeamIcon{*this, "nodeTeamIcon"}, sprDotTeam{*this, "sprDotTeam"};

    void onCreate(CallArgs) override {
        AddChild(AppStatic->createView("city.uicitymainui"));
        AddChild(AppStatic->createView("city.uicitymainuicurrency"), 3);
        for (int func = 1; func <= btQuick.Count(); ++func) BindShortcut(btQuick[func], func);
        btOutCity->OnClick([] {
            CityViews().lastBgInfo.reset();
            AppStatic->enterScene("worldmap.mapscene");
        });
        teamIconBg->OnClick([] { AppStatic->enterScene("team.uiteam"); });
        Refresh();
    }

    static void BindShortcut(Shortcut& shortcut, int func) {
        const config::building building = City().BuildingOfFunc(func);
        const std::string drawn = building ? BuildingState(building).IconForLists() : std::string();
        SetIcon(*shortcut.iconNode, DeliveredOrDrawnIcon(base::Format("city/func_%d", func), drawn));
        if (!building) return;
        const std::string name = DeliveredOrDrawnIcon(base::Format("city/text_%d", func), "");
        SetIcon(*shortcut.nameNode, name);
        shortcut.nameNode->SetText(name.empty() ? building.name() : "");
        shortcut.Self().OnClick([building, func] {
            if (City().GetBuildingLevel(building.id()) > 0) return CityViews().OpenFuncView(func);
            FloatMsg(GetDesc("{1}尚未建造", GetDesc(building.name())), false);
        });
    }

    void ShowTeam() {
        const PtrsTo<record::team> teams = Teams().GetAllTeams();
        if (teams.empty()) return;
        if (const auto hero = GetRecord<record::hero>(teams.front()->heroId()))
            SetIcon(*nodeTeamIcon, "head/" + Heroes().GetHeroTemplate(hero->tmplId()).icon());
        sprDotTeam->SetVisible(std::ssize(teams) < City().GetMaxTeam());
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        ShowTeam();
        for (int func = 1; func <= btQuick.Count(); ++func)
            GrayNode(btQuick[func].Root(), City().LevelOfFunc(func) == 0);
        btOutCity->SetVisible(IsFuncOpen(GuideMgr::FuncDef_City));
        for (int func = 1; func <= btQuick.Count(); ++func)
            btQuick[func].sprDot->SetVisible(City().BuildingOfFunc(func) && IsDotOn(func));
    }
};

const ViewClass cityMainView{
    "city.uicitymain", {.layout = "ui/city/city_main.csb", .autoLayout = true}, Make<UICityMain>};

}  // namespace
