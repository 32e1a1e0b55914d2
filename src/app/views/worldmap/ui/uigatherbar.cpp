#include "app/controls/listening.h"
#include "base/log.h"
#include "packages/mvc/viewbase.h"
#include "rules/world/buildingmanager.h"
#include "rules/world/respoint.h"

namespace {

// Hangs at a field's title and checks what the server says of it; it draws nothing.
class UIGatherBar final : public ViewBase {
    void onCreate(CallArgs args) override {  // the building's id, its title
        SetOpacity(0);
        auto title = args[1].As<engine::Node>();
        auto check = [id = args[0].Int(), title = std::weak_ptr<engine::Node>(title)] {
            const script::Table building = Buildings().GetBuildingTmpl(id);
            if (!building) return;
            if (!ResPoints().GetResPointTmpl(building.Int("param")))
                return printError("can't find respoint template %d", building.Int("param"));
            if (Buildings().IsBuildingOccupied(id) && !OneRecord("respoint", {{"buildId", id}}))
                return printMismatch("occupied respoint %d no data!!!", id);
            if (const auto shown = title.lock()) shown->SetOpacity(255);
        };
        check();
        ListenPlayerDataChange(*this, {"building", "respoint"}, check);
    }
};

const ViewClass gatherBarView{"worldmap.ui.uigatherbar", {}, Make<UIGatherBar>};

}  // namespace
