// Keeps track of the player's taps on the hand's targets.
#pragma once
#include <set>

#include "engine/node.h"
#include "script/value.h"

class GuideWay {
  public:
    // Taps the target for the player, who has tapped the hand. `step` is the guide's step; it is null for a
    // function that has just opened.
    void TapTarget(engine::Node& target, const script::Table& step = nullptr);
    bool HasOpened(const engine::Node& question) const { return question_.lock().get() == &question; }

    // The next view that opens counts as one that the hand has led to. The hand doesn't lead players out of
    // views that they have opened themselves.
    void ExpectLedView();
    void NoteTopView(const std::string& view, double lastTouch);  // the view that is on top now
    bool HasLedTo(const std::string& view) const { return ledTo_.contains(view); }

    // Called with the step that is due, or with an empty handle. Detects dead ends: if the player has
    // followed a step to a place where there was nothing to do, and the same step is due again, it is skipped
    // for half a minute or until something has changed.
    void Note(const script::Table& due);
    bool IsDeadEnd(const script::Table& step) const;
    void Forget() { led_ = deadEnd_ = nullptr, isLost_ = false; }

  private:
    std::weak_ptr<engine::Node> question_;
    double ledAt_ = -1;
    std::string seen_;
    std::set<std::string> ledTo_;  // views to which the hand has led since the player was last on a map
    script::Table led_;  // the step that the player followed last
    std::string ledIn_;  // the top view at that moment
    bool isLost_ = false;  // since then the player has seen another view, where nothing can be done
    script::Table deadEnd_;  // the step that led there; it is skipped for a while
    double deadEndUntil_ = 0;
};
