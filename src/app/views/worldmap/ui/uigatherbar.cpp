#include "app/controls/keepcurrent.h"
#include "base/log.h"
#include "config/lands.h"
#include "packages/mvc/viewbase.h"
#include "record/world.h"
#include "rules/world/buildingmanager.h"
#include "rules/world/respoint.h"

namespace {

// Makes the title of a resource field visible. If the player holds the field, this waits for the field's
// record. The view itself draws nothing.
class UIGatherBar final : public ViewBase {
    int64_t id = 0;
    std::weak_ptr<engine::Node> title;

    void onCreate(CallArgs args) override {  // args: building id, title
        SetOpacity(0);
        id = args[0].Int();
        title = args[1].As<engine::Node>();
        UpdateTitle();
    }
    void UpdateTitle() {
        const KeepCurrent kept(*this, [this] { UpdateTitle(); });
        const config::landplace building = Buildings().GetBuildingTmpl(id);
        if (!building) return;
        if (!ResPoints().GetResPointTmpl(building.param()))
            return printMismatch("can't find respoint template %d", building.param());
        if (Buildings().IsBuildingOccupied(id) && !OneRecord<record::respoint>({.buildId = id}))
            return printInfo("occupied respoint %d no data!!!", id);  // the record may arrive later
        if (const auto shown = title.lock()) shown->SetOpacity(255);
    }
};

const ViewClass gatherBarView{"worldmap.ui.uigatherbar", {}, Make<UIGatherBar>};

}  // namespace
