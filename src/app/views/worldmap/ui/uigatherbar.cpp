#include "app/controls/listening.h"
#include "base/log.h"
#include "packages/mvc/viewbase.h"
#include "rules/world/buildingmanager.h"
#include "rules/world/respoint.h"

namespace {

// Hangs at a field's title and checks what the server says of it; it draws nothing.
class UIGatherBar final : public ViewBase {
    int64_t id = 0;
    std::weak_ptr<engine::Node> title;

    void onCreate(CallArgs args) override {  // the building's id, its title
        SetOpacity(0);
        id = args[0].Int();
        title = args[1].As<engine::Node>();
        Check();
        ListenPlayerDataChange(*this, {"building", "respoint"}, [this] { Check(); });
    }
    void Check(bool waits = true) {
        constexpr double patience = 3;  // the server may tell of the field a moment after the building
        const script::Table building = Buildings().GetBuildingTmpl(id);
        if (!building) return;
        if (!ResPoints().GetResPointTmpl(building.Int("param")))
            return printMismatch("can't find respoint template %d", building.Int("param"));
        if (Buildings().IsBuildingOccupied(id) && !OneRecord("respoint", {{"buildId", id}}))
            return waits ? CallLater(Tied([this] { Check(false); }), patience)
                         : printMismatch("occupied respoint %d no data!!!", id);
        if (const auto shown = title.lock()) shown->SetOpacity(255);
    }
};

const ViewClass gatherBarView{"worldmap.ui.uigatherbar", {}, Make<UIGatherBar>};

}  // namespace
