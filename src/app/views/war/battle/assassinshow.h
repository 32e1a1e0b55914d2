// Shows the assassinations before a gate, one after the other: the team steps out of the line and meets the
// first defender.
#pragma once
#include "app/models/campaignmap/warnotices.h"
#include "app/views/war/battle/gatelines.h"

class AssassinShow {
  public:
    AssassinShow(ViewBase& view, GateLines& lines);
    // `onBlow` shows the gate's loss, `onEnd` closes the gap in the line.
    std::function<void()> onBlow, onEnd;

    int64_t Shown() const { return shown_; }  // battle team; 0: none
    void UpdateAssassinMarks();  // updates the marks of the teams that assassins have chosen

  private:
    void Step(double elapsed);
    void Enter(const RecordPtr& battleTeam);
    void Win(int64_t devote);
    void Lose();
    void Leave(std::function<void()> ended);
    void MarkOf(int64_t battleTeam);

    GateLines& lines_;
    Member<engine::Node> attackNode_, defNode_, critNode_, critblastNode_;
    GateLines::NodePtr assassin_;
    int64_t shown_ = 0;
    bool playing_ = false;
    // Seconds since the gate's record has stopped naming the team of the first assassination, while that
    // team's record or result hasn't arrived.
    double waited_ = 0;
    std::map<int64_t, int64_t> marks_;  // dataId of "assasinpos" -> battle team
};
