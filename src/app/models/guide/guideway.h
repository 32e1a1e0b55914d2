// What becomes of the player's taps on what the hand shows.
#pragma once
#include <set>

#include "engine/node.h"
#include "script/value.h"

class GuideWay {
  public:
    // He taps it, in a step of a guide or at a function that has just opened.
    void Follow(engine::Node& target, const script::Table& step = nullptr);
    bool HasOpened(const engine::Node& question) const { return question_.lock().get() == &question; }

    // What opens next was shown to him. Nobody shows him out of what he has opened himself.
    void Lead();
    void See(const std::string& view, double lastTouch);  // on top now
    bool HasLedTo(const std::string& view) const { return ledTo_.contains(view); }

    // Who comes back from where he was led, and could do nothing there, isn't sent again before something has changed.
    void Note(const script::Table& due);  // the step, or none
    bool IsDeadEnd(const script::Table& step) const;
    void Forget() { led_ = deadEnd_ = nullptr, isLost_ = false; }

  private:
    std::weak_ptr<engine::Node> question_;
    double ledAt_ = -1;
    std::string seen_;
    std::set<std::string> ledTo_;  // since he was on a map
    script::Table led_;  // the step that he followed last
    std::string ledIn_;  // the view on top at that moment
    bool isLost_ = false;  // since then he saw another where nothing is to be done
    script::Table deadEnd_;  // leads there, and is left out for a while
    double deadEndUntil_ = 0;
};
