// The teams on the field inside a city, in the places of one step of the battle.
#pragma once
#include <map>

#include "app/models/campaignmap/battlesteps.h"
#include "app/views/war/warbattle/uiwarbattleteam.h"
#include "record/names/battles.h"

namespace warbattle {

class FieldTeams {
  public:
    FieldTeams(Scope& view)
        : teamRoot(view, "teamRoot"), ndPosAtk(view, "ndPosAtk"), ndPosDef(view, "ndPosDef") {}
    double Move(const BattleStep& step);  // returns the duration in seconds
    UIWarBattleTeam* Find(int64_t battleTeam) const;

    Member<engine::Node> teamRoot;
    // By place, from the front on; the field ends behind the last one.
    Members<engine::Node> ndPosAtk, ndPosDef;
    std::function<bool()> isDragged;

  private:
    using Views = std::map<int64_t, std::shared_ptr<UIWarBattleTeam>>;
    engine::Vec2 PlaceOf(const BattleStep& step, size_t slot, bool defends) const;
    double PlaceTeam(const BattleStep& step, size_t slot, bool defends, Views& left);
    void TeleportTeam(UIWarBattleTeam& team, engine::Vec2 target);
    double WalkIn(const PtrTo<record::warbattleteam>& record, bool hasWall, engine::Vec2 target,
                  bool defends);

    Views battleTeamViews;
};

}  // namespace warbattle
