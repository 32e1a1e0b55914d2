// Brings the target of a guide's step into sight, e.g. by scrolling. This happens only once, since the player
// decides where to look. It is repeated after ten seconds without a touch. Each further repetition takes
// twice as long: a player who keeps looking around knows the way.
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
    void MarkShown(const std::string& view, const script::Table& step);
    void Forget() { brought_.clear(); }
    void Forget(const std::string& view) { brought_.erase(view); }  // when the view is opened again
    double LastTouch() const { return lastTouch_; }

  private:
    std::map<std::string, script::Table> brought_;  // the step whose target was last in sight, by view
    double lastTouch_ = 0, lastCall_ = 0, patience_ = 0;
    std::shared_ptr<engine::MultiTouchListener> touches_;
};
