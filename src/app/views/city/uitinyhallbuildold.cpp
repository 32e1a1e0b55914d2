#include "app/controls/colorutil.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/pressaction.h"
#include "app/controls/timeutil.h"
#include "app/views/city/buildingphoto.h"
#include "engine/loadingbar.h"
#include "rules/clock/servertime.h"
#include "rules/tables/localization.h"

using namespace engine;

namespace {

// A building's picture with its state: its unmet condition, or the progress of its work.
class UITinyHallBuildOld final : public ViewBase {
    Member<Widget> bgContainer{*this, "bgContainer"};
    BuildingPhoto photo{*this};
    Member<Node> grayNode{*this, "grayNode"};
    Member<engine::Text> upgradeTime{*this, "upgradeTime"};
    Member<LoadingBar> upgradeBar{*this, "upgradeBar"};
    int64_t id = 0;

    void onCreate(CallArgs args) override {  // building id
        AddPressFeedback(*bgContainer);
        SetSkeletonAnima(*photo.canUpgrade, "skeleton/ui/lvuparrow");
        id = args[0].Int();
        if (!id) return;
        onUpdate();
    }

    void onUpdate() {
        const BuildingState building = BuildingStateOf(id);
        const std::string unmet = building.NextLevelRow() ? UnmetCondition(building, false) : "";
        const bool isMissing = !building.record && !unmet.empty();
        photo.Show(building);
        GrayNode(*grayNode, isMissing);
        photo.state->SetVisible(isMissing);
        photo.state->SetText(unmet);
        photo.canUpgrade->SetVisible(!building.upgradeTime && building.NextLevelRow() && unmet.empty());
        ShowTime();
    }

    void ShowTime() {
        const KeepCurrent kept(*this, [this] { ShowTime(); });
        const BuildingState building = BuildingStateOf(id);
        const int64_t left = SecondsUntil(building.upgradeTime);
        photo.barBg->SetVisible(left > 0);
        if (left == 0) return;
        upgradeTime->SetText(ClockText(left));
        if (const double whole = building.NextLevelRow().buildTime(); whole > 0)
            upgradeBar->SetPercent(static_cast<float>(100 - 100 * left / whole));
    }
};

const ViewClass tinyHallBuildOldView{
    "city.uitinyhallbuildold", {.layout = "ui/city/city_hall_node1.csb"}, Make<UITinyHallBuildOld>};

}  // namespace
