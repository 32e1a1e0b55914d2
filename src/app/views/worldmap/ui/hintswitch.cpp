#include "app/controls/feedback.h"
#include "app/models/occupying.h"
#include "app/views/worldmap/ui/simplehint.h"
#include "rules/world/buildingmanager.h"

namespace {

// A mechanism that opens ways elsewhere on the map.
class HintSwitch final : public SimpleHint {
    void onCreate(CallArgs args) override {
        if (Show(args, "开启")) btnOccupy->OnClick([this] { ActivateSwitch(); });
    }

    void ActivateSwitch() {
        HideHint();
        if (Buildings().IsBuildingOccupied(id)) return RepeatStory();
        OccupyBuilding(id);
        FloatMsg(building.desc("你触碰了魔法机关，一些通道打开了"), true);
    }
};

const ViewClass hintSwitchView{
    "worldmap.ui.hintswitch", {.layout = "ui/worldmap/hint_simple_building.csb"}, Make<HintSwitch>};

}  // namespace
