#include "app/views/worldmap/ui/hintcommonbuilding.h"

namespace {

class HintOutpost final : public HintCommonBuilding {
  public:
    HintOutpost() : HintCommonBuilding("worldmap.ui.uioutpost") {}
};

const ViewClass hintOutpostView{
    "worldmap.ui.hintoutpost", {.layout = "ui/worldmap/hint_common_building.csb"}, Make<HintOutpost>};

}  // namespace
