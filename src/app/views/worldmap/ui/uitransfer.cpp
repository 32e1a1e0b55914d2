#include "app/controls/feedback.h"
#include "app/controls/layoutlook.h"
#include "app/controls/popup.h"
#include "app/controls/tableviewutil.h"
#include "app/views/worldmap/ui/nodetransfer.h"
#include "app/views/worldmap/ui/travel.h"
#include "config/lands.h"
#include "engine/button.h"
#include "record/world.h"
#include "rules/world/buildingmanager.h"
#include "rules/world/mapmanager.h"

using namespace engine;
using script::Table;
using script::Value;

namespace {

// All maps that the player has opened, and the next one.
ListRows Destinations() {
    ListRows rows;
    bool hasNext = false;
    for (const config::circle& map : Maps().GetTransferTmpl().Rows()) {
        const auto discovery = Maps().GetDiscoveryInfo(map.mapId());
        if (!discovery) continue;
        const bool isFound = OneRecord<record::mapOpen>({.mapId = map.mapId()}) != nullptr;
        if (!isFound && std::exchange(hasNext, true)) continue;
        rows.push_back(Table::New({{"found", isFound},
                                   {"mapId", map.mapId()},
                                   {"buildId", map.buildId()},
                                   {"name", map.name()},
                                   {"held", static_cast<int>(discovery->held.size())},
                                   {"count", discovery->count}}));
    }
    return rows;
}

// The destinations of a transfer circle.
class UITransfer final : public ViewBase {
    Member<Node> nodeTableView{*this, "nodeTableView"};
    Member<Button> btClose{*this, "btClose"};
    int64_t current = 0;
    script::Value ground;

    // args: the circle's building, whether it was just activated, the map's ground
    void onCreate(CallArgs args) override {
        current = args[0].Int();
        ground = args[2];
        EnsureSize(*nodeTableView, {360, 370});
        AddGrid(*nodeTableView,
                {.viewName = "worldmap.ui.nodetransfer",
                 .cellSize = {360, 90},
                 .update = [this](NodeTransfer& cell,
                                  const Table& map) { cell.onUpdate(map, map.Int("buildId") == current); },
                 .touched = [this](const Table& map) { Choose(map.Int("buildId")); }})
            ->UpdateData(Destinations());
        btClose->OnClick([this] { CloseSecondaryView(*this); });
    }

    void Choose(int64_t circle) {
        if (circle == current) return FloatMsg("已经在这里了", false);
        if (!Buildings().IsBuildingOccupied(circle)) return FloatMsg("尚未激活这个传送点", false);
        TravelTo(circle, ground);
        CloseSecondaryView(*this);
    }
};

const ViewClass transferView{
    "worldmap.ui.uitransfer", {.layout = "ui/worldmap/map_transfer.csb", .popup = true}, Make<UITransfer>};

}  // namespace
