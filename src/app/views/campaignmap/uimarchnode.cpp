#include "app/views/campaignmap/uimarchnode.h"

#include "app/controls/portraitutil.h"
#include "app/controls/timeutil.h"
#include "rules/clock/synctimer.h"

void UIMarchNode::onCreate(CallArgs args) {
    length_ = args[0].Number();
    isForward_ = args[1].IsTrue();
    arrived_ = args[3].AsFunction();
    if (!args[2].IsTrue())
        nodeArmy->SetScale(-nodeArmy->ScaleX(), nodeArmy->ScaleY());  // the figure is drawn facing left
    SetSkeletonAnima(*nodeArmy, "worldmap/player", "MoveLeft");
}

void UIMarchNode::onUpdate(int64_t startTime, int64_t endTime) {
    start_ = static_cast<double>(startTime);
    end_ = static_cast<double>(endTime);
    SetUpdate([this](double) { UpdatePosition(); });
}

void UIMarchNode::UpdatePosition() {
    const double now = SyncTimer.Now();
    if (now >= end_) {
        const auto self = Self();
        RemoveFromParent();
        if (arrived_) arrived_();
        return;
    }
    const double passed = ((now - start_) / (end_ - start_) - 0.5) * length_;
    SetPosition(static_cast<float>(isForward_ ? passed : -passed), Position().y);
    labelMarchTime->SetText(ClockText(static_cast<int64_t>(end_ - now)));
}

const script::Methods* UIMarchNode::ScriptMethods() const {
    static const script::Methods methods{
        {{"onUpdate",  // {startTime, endTime}; all kinds of marches look the same
          [](script::Object& node, script::Args args) {
              dynamic_cast<UIMarchNode&>(node).onUpdate(args[0]["startTime"].Int(), args[0]["endTime"].Int());
          }}},
        ViewBase::ScriptMethods()};
    return &methods;
}

namespace {
const ViewClass marchNodeView{
    "campaignmap.uimarchnode", {.layout = "ui/campaign_battle/map_march_node.csb"}, Make<UIMarchNode>};
}  // namespace
