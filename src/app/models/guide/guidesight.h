// Brings a step's target into sight, but only once, since the player decides where to look. After a while
// without a touch it does so again, each time later: a player who keeps looking around knows the way.
#pragma once
#include <map>

#include "engine/touch.h"
#include "script/value.h"

class GuideSight {
  public:
    GuideSight();
    void Bring(const std::string& view, const script::Table& step, const std::function<void()>& show);
    bool HasShown(const std::string& view, const script::Table& step) const {
        const auto shown = brought_.find(view);
        return shown != brought_.end() && shown->second == step;
    }
    void Saw(const std::string& view, const script::Table& step);
    void Forget() { brought_.clear(); }
    void Forget(const std::string& view) { brought_.erase(view); }  // when the view is opened again
    double LastTouch() const { return lastTouch_; }

  private:
    std::map<std::string, script::Table> brought_;  // the step whose target was last in sight, by view
    double lastTouch_ = 0, lastCall_ = 0, patience_ = 0;
    std::shared_ptr<engine::MultiTouchListener> touches_;
};
