#include "app/controls/binding.h"
#include "app/controls/colorutil.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/portraitutil.h"
#include "app/controls/pressaction.h"
#include "app/controls/timeutil.h"
#include "config/city.h"
#include "rules/city/citywork.h"
#include "rules/tables/localization.h"

using namespace engine;

namespace {

// A building in the list with its level, its running work, and an arrow if it can be upgraded.
class UITinyHallBuild final : public ViewBase {
    Member<Widget> lyBuilding{*this, "lyBuilding"};
    Member<Node> ndBuildIcon{*this, "ndBuildIcon"}, ndUpgradeTime{*this, "ndUpgradeTime"},
        ndUpgradeLv{*this, "ndUpgradeLv"};
    Member<engine::Text> lbBuildName{*this, "lbBuildName"}, lbBuildLv{*this, "lbBuildLv"},
        lbUpgradeTime{*this, "lbUpgradeTime"};
    int64_t id = 0;

    void onCreate(CallArgs args) override {  // building id, callback for taps
        id = args[0].Int();
        lyBuilding->SetName("building_" + std::to_string(id));
        lyBuilding->OnClick([this, tapped = args[1].AsFunction()] { tapped(lyBuilding->Self()); });
        AddPressFeedback(*lyBuilding);
        Refresh();
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        BuildingState building = BuildingStateOf(id);
        building.level = City().LevelForConditions(building.tmpl);
        SetIcon(*ndBuildIcon, building.IconForLists());
        lbBuildName->SetText(GetDesc(building.tmpl.name()));
        SetLocalString(*lbBuildLv, building.level, HighestLevel(building.tmpl));
        GrayNode(*lyBuilding, !building.IsKnown());
        bool working = building.upgradeTime != 0;
        bool canRise = !working && building.NextLevelRow() && building.IsKnown() &&
                       UnmetCondition(building, false).empty();
        SetSkeletonAnima(*ndUpgradeLv, canRise ? "skeleton/ui/lvuparrow" : "");
        ndUpgradeTime->SetVisible(working);
        if (working)
            SetTimeCountDown(*lbUpgradeTime, {}, building.upgradeTime);
        else
            StopTimeCountDown(*lbUpgradeTime);
    }

    static int64_t HighestLevel(const config::building& tmpl) {
        int64_t highest = 0;
        for (const script::Entry& step : tmpl.upgrade().Entries())
            highest = std::max(highest, step.key.Int() + 1);
        return highest;
    }
};

const ViewClass tinyHallBuildView{
    "city.uitinyhallbuild", {.layout = "ui/city/city_hall_node.csb"}, Make<UITinyHallBuild>};

}  // namespace
