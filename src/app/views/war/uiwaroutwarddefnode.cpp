#include "app/views/war/battle/gatefigure.h"
#include "rules/army/combatteammgr.h"

namespace {

// A team from the tables that stands before a gate.
class UIWaroutwardDefNode final : public GateFigure {
    // args: facing, combat team template, drawing order, unused, callback.
    void onCreate(CallArgs args) override {
        hintName = "campaignmap.hintplayerteam";
        callback = args[4].AsFunction();
        ShowTeamAtGate(WarTeam::FromGarrison(CombatTeams().GetTeamInfoByTmpl(args[1])), args[0].Int() != 1);
        StartReporting(*this);
    }
};

const ViewClass waroutwardDefNodeView{"war.uiwaroutwarddefnode", {}, Make<UIWaroutwardDefNode>};

}  // namespace
