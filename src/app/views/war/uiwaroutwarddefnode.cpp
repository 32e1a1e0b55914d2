#include "app/views/war/battle/gatefigure.h"
#include "rules/army/combatteammgr.h"

namespace {

// A team of the tables before a gate.
class UIWaroutwardDefNode final : public GateFigure {
    void onCreate(CallArgs args) override {  // facing, combat team template, drawing order, -, callback
        hintName = "campaignmap.hintplayerteam";
        callback = args[4].AsFunction();
        StandAtGate(WarTeam::Garrison(CombatTeams().GetTeamInfoByTmpl(args[1])), args[0].Int() != 1);
        StartBeat(*this);
    }
};

const ViewClass waroutwardDefNodeView{"war.uiwaroutwarddefnode", {}, Make<UIWaroutwardDefNode>};

}  // namespace
