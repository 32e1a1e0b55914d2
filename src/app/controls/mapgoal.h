// Leads the player to a place on a map in stages: the view flies there, the player's figure walks there, the
// screen becomes free. Each stage sets the next one, which cancels the pending stage of an earlier goal:
//
//     camera.MoveCameraViewPort(look, goal.SetNextStage([this] { Open(); }));
#pragma once
#include "engine/node.h"

class MapGoal {
  public:
    explicit MapGoal(const engine::Node& map) : map_(map) {}

    auto SetNextStage(std::function<void()> stage) {
        if (const auto former = next_.lock()) *former = nullptr;
        const auto next = std::make_shared<std::function<void()>>(std::move(stage));
        next_ = next;
        return map_.WeakCallback([next](auto&&...) {
            if (const auto due = std::exchange(*next, nullptr)) due();
        });
    }
    bool HasPendingStage() const {
        const auto next = next_.lock();
        return next && *next;
    }

  private:
    const engine::Node& map_;
    std::weak_ptr<std::function<void()>> next_;  // the pending stage; SetNextStage's result owns it
};
