// Keeps track of the player's taps on the hand's targets.
#pragma once
#include <set>

#include "engine/node.h"
#include "script/value.h"

class GuideWay {
  public:
    // The player taps the target, in a guide's step or at a function that has just opened.
    void Follow(engine::Node& target, const script::Table& step = nullptr);
    bool HasOpened(const engine::Node& question) const { return question_.lock().get() == &question; }

    // The next view that opens counts as one that the hand has led to. The hand doesn't lead players out of
    // views that they have opened themselves.
    void Lead();
    void See(const std::string& view, double lastTouch);  // the view that is on top now
    bool HasLedTo(const std::string& view) const { return ledTo_.contains(view); }

    // A player who returns from a place where there was nothing to do isn't led there again
    // until something has changed.
    void Note(const script::Table& due);  // `due`: the step that is due, or an empty handle
    bool IsDeadEnd(const script::Table& step) const;
    void Forget() { led_ = deadEnd_ = nullptr, isLost_ = false; }

  private:
    std::weak_ptr<engine::Node> question_;
    double ledAt_ = -1;
    std::string seen_;
    std::set<std::string> ledTo_;  // since the player was last on a map
    script::Table led_;  // the step that the player followed last
    std::string ledIn_;  // the top view at that moment
    bool isLost_ = false;  // since then the player has seen another view, where nothing can be done
    script::Table deadEnd_;  // the step that led there; it is skipped for a while
    double deadEndUntil_ = 0;
};
