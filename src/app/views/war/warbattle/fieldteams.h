// The teams on the field inside a city, in the places that a state of the battle gives them.
#pragma once
#include <map>

#include "app/models/campaignmap/battlesteps.h"
#include "app/views/war/warbattle/uiwarbattleteam.h"

namespace warbattle {

class FieldTeams {
  public:
    FieldTeams(Scope& view)
        : teamRoot(view, "teamRoot"), ndPosAtk(view, "ndPosAtk"), ndPosDef(view, "ndPosDef") {}
    double Move(const BattleStep& step);  // gives the seconds that it takes
    UIWarBattleTeam* Find(int64_t battleTeam) const;

    Member<engine::Node> teamRoot;
    Members<engine::Node> ndPosAtk, ndPosDef;  // places from the front on; behind the last one the field ends
    std::function<bool()> isDragged;

  private:
    using Views = std::map<int64_t, std::shared_ptr<UIWarBattleTeam>>;
    engine::Vec2 PlaceOf(const BattleStep& step, size_t slot, bool defends) const;
    double Place(const BattleStep& step, size_t slot, bool defends, Views& left);
    void Jump(UIWarBattleTeam& team, engine::Vec2 target);
    double WalkIn(const RecordPtr& record, bool hasWall, engine::Vec2 target, bool defends);

    Views battleTeamViews;
};

}  // namespace warbattle
