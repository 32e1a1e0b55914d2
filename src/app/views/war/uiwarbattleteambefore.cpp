#include "app/views/war/battle/teamfigure.h"
#include "rules/army/combatteammgr.h"

namespace {

// A team of a garrison that stands and waits.
class UIWarBattleTeamBefore final : public TeamFigure {
    void onCreate(CallArgs args) override {  // args: facing, combat team template
        hintName = "campaignmap.hintplayerteam";
        ShowTeam(WarTeam::FromGarrison(CombatTeams().GetTeamInfoByTmpl(args[1])), args[0].Int() < 0);
    }
};

const ViewClass warBattleTeamBeforeView{"war.uiwarbattleteambefore", {}, Make<UIWarBattleTeamBefore>};

}  // namespace
