#include "app/views/worldmap/ui/nodetransfer.h"

#include "app/controls/colorutil.h"
#include "app/controls/portraitutil.h"
#include "app/views/worldmap/ui/buildingpicture.h"
#include "rules/tables/localization.h"
#include "rules/world/buildingmanager.h"

void NodeTransfer::onUpdate(const script::Table& map, bool isCurrent) {
    const double held = map.Number("held"), count = map.Number("count");
    barDiscovery->SetPercent(count > 0 ? static_cast<float>(std::min(100.0, 100 * held / count)) : 0);
    const bool isFound = map["found"].IsTrue();
    labelName->SetText(isFound ? map.Text("name") : GetDesc("? ? ?"));
    labelDiscovery->SetText(isFound ? GetDesc("探索度:{1}/{2}", held, count) : GetDesc("尚未发现"));
    SetIcon(*ndMap, LandPicture(map.Int("mapId")), {.ext = landEnding});
    sprSelf->SetVisible(isCurrent);
    GrayNode(*this, !Buildings().IsBuildingOccupied(map.Int("buildId")));
}

namespace {
const ViewClass nodeTransferView{
    "worldmap.ui.nodetransfer", {.layout = "ui/worldmap/node_transfer.csb"}, Make<NodeTransfer>};
}
