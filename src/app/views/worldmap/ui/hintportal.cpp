#include "app/controls/feedback.h"
#include "app/views/base/features.h"
#include "app/views/worldmap/ui/buildinghints.h"
#include "app/views/worldmap/ui/travel.h"
#include "config/lands.h"
#include "engine/engine.h"
#include "rules/world/buildingmanager.h"
#include "rules/world/mapmanager.h"

using namespace engine;

namespace {

// A portal to the next map.
class HintPortal final : public HintBase {
    // Building id of the portal that leads out of the first map.
    static constexpr int64_t firstPortal = 1040000;
    Member<Text> labelInfo{*this, "labelInfo"};
    Member<Button> btnTransfer{*this, "btnTransfer"}, btnGo{*this, "btnGo"};
    Maybe<Node> nodeAction{*this, "nodeAction"};  // contains the two buttons
    int64_t id = 0;
    script::Value ground;

    void onCreate(CallArgs args) override {  // args: building id, ground, `go` for ReplaceActions()
        id = args[0].Int();
        ground = args[1];
        const config::landplace building = Buildings().GetBuildingTmpl(id);
        if (!building) return;
        labelInfo->SetText(building.enemyDesc());
        const bool onlyGoes = ReplaceActions(*this, *btnGo, args[2]);
        btnTransfer->SetVisible(building.param() > 0 && !onlyGoes);
        nodeAction->SetVisible(btnTransfer->IsVisible() || onlyGoes);
        btnTransfer->OnClick([this] { ConfirmTravel(); });
    }

    void ConfirmTravel() {
        const auto first = Maps().GetDiscoveryInfo(1);
        HideHint();
        const auto travel = [id = id, ground = ground] { TravelTo(id, ground); };
        if (id != firstPortal || !first || first->IsComplete()) return travel();
        Confirm({.text = "这张地图的藏宝图还差一点点就收集齐啦，要不要回去再找找？",
                 .ok = travel,
                 .cancel = [] { OpenFeature("worldmap.uiexplore"); },
                 .okTitle = "以后再说",
                 .cancelTitle = "回去找找"});
    }
};

const ViewClass hintPortalView{
    "worldmap.ui.hintportal", {.layout = "ui/worldmap/hint_portal.csb"}, Make<HintPortal>};

}  // namespace
