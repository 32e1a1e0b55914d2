// Assassinations before a gate, one after another: the team steps out of the line and meets the first
// defender.
#pragma once
#include "app/models/campaignmap/warnotices.h"
#include "app/views/war/battle/gatelines.h"

class AssassinShow {
  public:
    AssassinShow(ViewBase& view, GateLines& lines);
    // What follows from it: the gate shows its loss after the blow, the line closes again.
    std::function<void()> onBlow, onEnd;

    int64_t Shown() const { return shown_; }  // battle team, 0: none
    void FollowMarks();                       // of those whom assassins have chosen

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
    double waited_ = 0;  // for news of the first one, since the gate says that nobody is at it
    std::map<int64_t, int64_t> marks_;  // "assasinpos" -> battle team
};
