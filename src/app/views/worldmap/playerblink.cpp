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

std::vector<ActionPtr> Vanishing() { return {FadeTo(third, 178), FadeTo(third, 255), FadeTo(2 * third, 0)}; }
std::vector<ActionPtr> Appearing() {
    return {FadeTo(2 * third, 255), FadeTo(third, 178), FadeTo(third, 255)};
}

void Play(Node& node, std::vector<ActionPtr> steps, std::function<void()> then = nullptr) {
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
    overBlink_ = ServerTime() + longestBlink;
    blinkCallBack_ = std::move(blink.callback);
    blinkTo_ = scene_.m_groundLayer->pathfinder.NearestOpen(*blink.point);
    blink_.emplace(*this);
    for (const auto& hero : teamNodes_) Play(*hero, Vanishing());
    Play(*this, Vanishing(), [this] {
        MoveToBlinkTarget();
        scene_.Camera().MoveCameraViewPort({Position(), scene_.Camera().Settled().scale},
                                           Tied([this] { Appear(); }), true);
    });
}

void PlayerNode::MoveToBlinkTarget() {
    const auto point = std::exchange(blinkTo_, {});
    if (!point) return;
    StorePosition(*point);
    SetNodePosition(*point);
    assembleTrain(true);
    if (!lastSyncPos_) lastSyncPos_ = *point;
    SyncMapPos();
}

void PlayerNode::Appear() {
    for (const auto& hero : teamNodes_) Play(*hero, Appearing());
    Play(*this, Appearing(), [this] { EndBlink(); });
}

void PlayerNode::EndBlink() {
    StopActions();
    SetOpacity(255);
    if (!overBlink_) return;
    MoveToBlinkTarget();  // in case a panel has interrupted the animation before the marker was moved
    overBlink_.reset();
    blink_.reset();
    if (auto call = std::exchange(blinkCallBack_, nullptr)) call();
}
