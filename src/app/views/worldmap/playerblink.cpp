// Moves the marker elsewhere at once: it vanishes, the camera flies there, and it appears again.
#include "app/models/mapnews.h"
#include "app/views/worldmap/groundlayer.h"
#include "app/views/worldmap/mapscene.h"
#include "app/views/worldmap/playernode.h"
#include "engine/action.h"
#include "rules/clock/servertime.h"

using namespace engine;

namespace {

constexpr int64_t longestBlink = 3;  // seconds
constexpr double third = 1 / 3.0;

std::vector<ActionPtr> VanishSteps() {
    return {FadeTo(third, 178), FadeTo(third, 255), FadeTo(2 * third, 0)};
}
std::vector<ActionPtr> AppearSteps() {
    return {FadeTo(2 * third, 255), FadeTo(third, 178), FadeTo(third, 255)};
}

void RunSteps(Node& node, std::vector<ActionPtr> steps, std::function<void()> then = nullptr) {
    if (then) steps.push_back(Call(std::move(then)));
    node.StopActions();
    node.Run(Sequence(std::move(steps)));
}

}  // namespace

void PlayerNode::StartBlink(MapNewsList::Blink blink) {
    if (!blink.point) {
        if (blink.callback) blink.callback();
        return;
    }
    blinkEnd_ = ServerTime() + longestBlink;
    blinkCallBack_ = std::move(blink.callback);
    blinkTarget_ = scene_.m_groundLayer->pathfinder.NearestOpenPoint(*blink.point);
    blinkLock_.emplace(*this);
    for (const auto& hero : teamNodes_) RunSteps(*hero, VanishSteps());
    RunSteps(*this, VanishSteps(), [this] {
        MoveToBlinkTarget();
        scene_.Camera().MoveCameraViewPort({Position(), scene_.Camera().ViewAfterMotion().scale},
                                           WeakCallback([this] { Appear(); }), true);
    });
}

void PlayerNode::MoveToBlinkTarget() {
    const auto point = std::exchange(blinkTarget_, {});
    if (!point) return;
    StorePosition(*point);
    SetNodePosition(*point);
    assembleTrain(true);
    if (!lastSyncPos_) lastSyncPos_ = *point;
    SyncMapPos();
}

void PlayerNode::Appear() {
    for (const auto& hero : teamNodes_) RunSteps(*hero, AppearSteps());
    RunSteps(*this, AppearSteps(), [this] { EndBlink(); });
}

void PlayerNode::EndBlink() {
    StopActions();
    SetOpacity(255);
    if (!blinkEnd_) return;
    MoveToBlinkTarget();  // in case a panel has interrupted the animation before the marker was moved
    blinkEnd_.reset();
    blinkLock_.reset();
    if (auto call = std::exchange(blinkCallBack_, nullptr)) call();
}
