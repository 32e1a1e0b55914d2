// Shows the assassinations before a gate, one after the other: the team steps out of the line and meets the
// first defender.
#pragma once
#include "app/models/campaignmap/warnotices.h"
#include "app/views/war/battle/gatelines.h"
#include "record/names/battles.h"

class AssassinShow {
  public:
    AssassinShow(ViewBase& view, GateLines& lines);
    // `onBlow` shows the gate's loss, `onEnd` closes the gap in the line.
    std::function<void()> onBlow, onEnd;

    int64_t ShownTeam() const { return shownTeam_; }  // battle team; 0: none
    void UpdateAssassinMarks();  // updates the marks of the teams that assassins have chosen

  private:
    void Step(double elapsed);
    void ShowAssassin(const PtrTo<record::warbattleteam>& battleTeam);
    void PlayVictory(int64_t devote);
    void PlayDefeat();
    void RemoveAssassin(std::function<void()> ended);
    void UpdateMark(int64_t battleTeam);

    GateLines& lines_;
    Member<engine::Node> attackNode_, defNode_, critNode_, critblastNode_;
    GateLines::NodePtr assassin_;
    int64_t shownTeam_ = 0;
    bool playing_ = false;
    // Seconds since the first assassination ended, while the record of its team or its result is missing. An
    // assassination has ended when the gate's record no longer contains the team.
    double waited_ = 0;
    std::map<int64_t, int64_t> marks_;  // dataId of "assasinpos" -> battle team
};
