// The two lines before the capital in the war's tutorial. Changes of the defence are shown as movements.
#pragma once
#include <map>

#include "app/models/guide/capitaldefence.h"
#include "app/views/war/uiwarbattleteamguide.h"

class DefenceLines {
  public:
    explicit DefenceLines(Scope& view);
    void Update(const CapitalDefence& defence);
    void Clear();  // the next update places all teams at once, without walking

    std::function<bool()> isDragged;
    Member<engine::Node> teamRoot;
    Members<engine::Node> ndPosAtk, ndPosDef;  // by place; new teams enter at the last one

  private:
    struct PlacedTeam {
        std::shared_ptr<UIWarBattleTeamGuide> figure;
        CapitalDefence::TeamPtr team;
    };
    struct Line {
        std::map<int64_t, PlacedTeam> teams;  // by place; the team at place 1 fights
        std::map<int64_t, double> free;  // by place: time from which the next team can enter it
    };
    void AdvanceLine(const CapitalDefence& defence, bool defends);
    void Add(const CapitalDefence::TeamPtr& team);
    void WalkTo(UIWarBattleTeamGuide& figure, bool defends, int64_t place);

    Line lines_[2];
    bool isPlaced_ = false;
};
