// Where the player is led on a map, in stages: the view flies there, he walks, the screen is awaited. Each says what comes next, and
// takes away what was still to come of a former goal:
//
//     camera.MoveCameraViewPort(look, goal.Next([this] { Open(); }));
#pragma once
#include "engine/node.h"

class MapGoal {
  public:
    explicit MapGoal(const engine::Node& map) : map_(map) {}

    auto Next(std::function<void()> stage) {
        if (const auto former = next_.lock()) *former = nullptr;
        const auto next = std::make_shared<std::function<void()>>(std::move(stage));
        next_ = next;
        return map_.Tied([next](auto&&...) {
            if (const auto due = std::exchange(*next, nullptr)) due();
        });
    }
    bool IsAwaited() const {
        const auto next = next_.lock();
        return next && *next;
    }

  private:
    const engine::Node& map_;
    std::weak_ptr<std::function<void()>> next_;  // as long as anybody may call it
};
