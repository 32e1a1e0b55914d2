#include "app/controls/answered.h"
#include "app/controls/askserver.h"
#include "app/controls/popup.h"
#include "app/controls/rowplaces.h"
#include "app/models/askforpayment.h"
#include "app/views/base/modelinits.h"
#include "base/log.h"
#include "config/lands.h"
#include "engine/button.h"
#include "message/lands.h"
#include "rules/world/buildingmanager.h"

using namespace engine;

namespace {

// Opens the way behind an outpost for a price. The panel doesn't open if there is nothing to open.
class UIOutpost final : public ViewBase {
    Member<Text> labelDesc{*this, "labelDesc"}, labelNeed{*this, "labelNeed"};
    Member<Node> nodeCost{*this, "nodeCost"};
    Member<Button> btnOpen{*this, "btnOpen"}, btnClose{*this, "btnClose"};

    void onCreate(CallArgs args) override {  // args: building id
        btnClose->OnClick([this] { CloseSecondaryView(*this); });
        const int64_t id = args[0].Int();
        const config::landplace building = Buildings().GetBuildingTmpl(id);
        if (!building) return;
        if (building.buildingtype() != "outpost")
            return printMismatch("building template %d not outpost", id);
        const config::outpost outpost = Buildings().GetOutpostTmpl(building.param());
        if (!outpost) return printInfo("can't find outpost template %d", building.param());
        const CostList costs = ReadCosts(outpost.cost());
        labelDesc->SetText(outpost.openDesc());
        constexpr float apart = 20;
        ShowCostLine(*nodeCost, costs, {}, apart);
        CenterWithParent({&*labelNeed, &*nodeCost});
        btnOpen->SetTitle(outpost.btnDesc());
        btnOpen->OnClick([this, id, costs] {
            if (!AskForPayment(costs)) return;
            AskServer(
                *this, request::Building_OutpostOpen{.buildId = id}, [this] { CloseSecondaryView(*this); },
                [this](NoReply reason) {
                    if (HasServerReplied(reason)) CloseSecondaryView(*this);
                });
        });
        OpenSecondaryView(*this);
    }
};

const ViewClass outpostView{"worldmap.ui.uioutpost",
                            {.layout = "ui/worldmap/map_outpost_open.csb", .parentFirst = true},
                            Make<UIOutpost>};

}  // namespace
