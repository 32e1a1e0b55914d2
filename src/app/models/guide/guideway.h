// Keeps track of the player's taps on the hand's targets.
#pragma once
#include <set>

#include "engine/node.h"
#include "script/value.h"

class GuideWay {
  public:
    // Simulates a tap on the target after the player has tapped the hand that points at it. `step` is the
    // guide's step; it is null when the hand points at a newly unlocked feature.
    void TapTarget(engine::Node& target, const script::Table& step = nullptr);
    bool WasOpenedByHand(const engine::Node& question) const { return question_.lock().get() == &question; }

    // The next view that opens counts as one that the hand has led to. The hand doesn't lead players out of
    // views that they have opened themselves.
    void CountNextViewAsGuided();
    void NoteTopView(const std::string& view, double lastTouch);  // the view that is on top now
    bool HasLedTo(const std::string& view) const { return ledTo_.contains(view); }

    // Called with the step that is due, or with an empty handle. Detects dead ends: the player has followed a
    // step to a place where there was nothing to do, and the same step is due again. Such a step is skipped
    // for half a minute, or until something has changed.
    void Note(const script::Table& due);
    bool IsDeadEnd(const script::Table& step) const;
    void Forget() { followedStep_ = deadEnd_ = nullptr, isLost_ = false; }

  private:
    std::weak_ptr<engine::Node> question_;
    double ledAt_ = -1;
    std::string seen_;
    std::set<std::string> ledTo_;  // views to which the hand has led since the player was last on a map
    script::Table followedStep_;  // the step that the player followed last
    std::string followedIn_;  // the top view when the player followed that step
    bool isLost_ = false;  // followedStep_ has led to another view, where there was nothing to do
    script::Table deadEnd_;  // a step that led to such a view; it is skipped for a while
    double deadEndUntil_ = 0;
};
