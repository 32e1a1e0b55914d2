// Who marches on a raid's road: "campaignmap.uimarchnode" (the road's length, whether it leads to the right,
// start, end, a callback for the arrival).
#include "app/controls/portraitutil.h"
#include "app/controls/timeutil.h"
#include "engine/text.h"
#include "packages/mvc/viewbase.h"
#include "rules/clock/synctimer.h"

namespace {

class UIMarchNode final : public ViewBase {
    Member<Node> nodeArmy{*this, "nodeArmy"};
    Member<engine::Text> labelMarchTime{*this, "labelMarchTime"};

    void onCreate(CallArgs args) override {
        const double length = args[0].Number(), start = args[2].Number(), end = args[3].Number();
        if (args[1].Truth())
            nodeArmy->SetScale(-nodeArmy->ScaleX(), nodeArmy->ScaleY());  // the figure looks to the left
        SetSkeletonAnima(*nodeArmy, "worldmap/player", "MoveLeft");
        SetUpdate([this, length, start, end, arrived = args[4].AsFunction()](double) {
            const double now = SyncTimer.Now();
            if (now >= end) {
                const auto self = Self();
                RemoveFromParent();
                return void(arrived());
            }
            SetPosition(static_cast<float>(((now - start) / (end - start) - 0.5) * length), Position().y);
            labelMarchTime->SetText(ClockTime(static_cast<int64_t>(end - now)));
        });
    }
};

const ViewClass marchNodeView{
    "campaignmap.uimarchnode", {.layout = "ui/campaign_battle/map_march_node.csb"}, Make<UIMarchNode>};

}  // namespace
