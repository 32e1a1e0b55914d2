#include "app/views/campaignmap/uimarchnode.h"

#include "app/controls/portraitutil.h"
#include "app/controls/timeutil.h"
#include "rules/clock/synctimer.h"

void UIMarchNode::onCreate(CallArgs args) {
    length_ = args[0].Number();
    arrived_ = args[2].AsFunction();
    if (args[1].Truth())
        nodeArmy->SetScale(-nodeArmy->ScaleX(), nodeArmy->ScaleY());  // the figure looks to the left
    SetSkeletonAnima(*nodeArmy, "worldmap/player", "MoveLeft");
}

void UIMarchNode::onUpdate(int64_t startTime, int64_t endTime) {
    start_ = static_cast<double>(startTime);
    end_ = static_cast<double>(endTime);
    SetUpdate([this](double) { March(); });
}

void UIMarchNode::March() {
    const double now = SyncTimer.Now();
    if (now >= end_) {
        const auto self = Self();
        RemoveFromParent();
        if (arrived_) arrived_();
        return;
    }
    SetPosition(static_cast<float>(((now - start_) / (end_ - start_) - 0.5) * length_), Position().y);
    labelMarchTime->SetText(ClockTime(static_cast<int64_t>(end_ - now)));
}

namespace {
const ViewClass marchNodeView{
    "campaignmap.uimarchnode", {.layout = "ui/campaign_battle/map_march_node.csb"}, Make<UIMarchNode>};
}  // namespace
