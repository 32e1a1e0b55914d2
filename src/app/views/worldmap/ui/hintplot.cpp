#include "app/controls/askserver.h"
#include "app/models/occupying.h"
#include "app/views/base/features.h"
#include "app/views/worldmap/ui/simplehint.h"
#include "message/lands.h"
#include "rules/world/buildingmanager.h"

namespace {

// A character with a story. Heroes or soldiers may join the player after it.
class HintPlot final : public SimpleHint {
    void onCreate(CallArgs args) override {
        if (Show(args, "拜访")) btnOccupy->OnClick([this] { VisitCharacter(); });
    }

    void VisitCharacter() {
        HideHint();
        if (Buildings().IsBuildingOccupied(id)) {
            if (!Buildings().IsBuildingOpened(id)) RepeatStory();
            return;
        }
        if (OccupyBuilding(id) != OccupyResult::Requested) AskServer(request::Building_Occupy{.buildId = id});
        if (building.Has("dropList")) OpenFeature("worldmap.ui.uimapjoin", building.dropList());
    }
};

const ViewClass hintPlotView{
    "worldmap.ui.hintplot", {.layout = "ui/worldmap/hint_simple_building.csb"}, Make<HintPlot>};

}  // namespace
