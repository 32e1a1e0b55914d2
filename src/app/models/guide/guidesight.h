// Brings the target of a guide's step into sight, e.g. by scrolling. Afterwards the player may scroll away:
// the target is only brought back after ten seconds without a touch. This delay doubles each time, because a
// player who keeps looking around knows the way.
#pragma once
#include <map>

#include "engine/touch.h"
#include "script/value.h"

class GuideSight {
  public:
    GuideSight();
    void BringIntoSight(const std::string& view, const script::Table& step,
                        const std::function<void()>& show);
    bool HasShown(const std::string& view, const script::Table& step) const {
        const auto shown = brought_.find(view);
        return shown != brought_.end() && shown->second == step;
    }
    void MarkShown(const std::string& view, const script::Table& step);
    void Forget() { brought_.clear(); }
    void Forget(const std::string& view) { brought_.erase(view); }  // called when the view is opened again
    double LastTouchTime() const { return lastTouch_; }

  private:
    std::map<std::string, script::Table> brought_;  // the step whose target was last in sight, by view
    double lastTouch_ = 0, lastCall_ = 0, patience_ = 0;
    std::shared_ptr<engine::MultiTouchListener> touches_;
};
