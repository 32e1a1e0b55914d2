#include "app/models/autoadd.h"

#include "app/controls/askserver.h"
#include "app/controls/recordwait.h"
#include "app/controls/scriptreply.h"
#include "app/models/screens.h"
#include "message/teams.h"
#include "record/army.h"
#include "rules/army/teammgr.h"
#include "rules/records/playerdatamgr.h"

namespace {

// Returns a request without additions if there are no soldiers to add.
request::Team_AddMultSoldier MakeFillRequest(const PtrsTo<record::team>& teams) {
    const TeamManager::FillPlan plan = Teams().PlanAutoAdd(teams);
    if (plan.fills.empty() && plan.outcome == Formation::Outcome::Lacking)
        TellPlayer("当前没有后备兵力，请去兵营造兵", true);
    request::Team_AddMultSoldier request{.additions = {}};
    for (const auto& [teamId, tmplId, level, pos] : plan.fills)
        request.additions.push_back({.teamId = teamId, .tmplId = tmplId, .level = level, .pos = pos});
    return request;
}

const ManagerPart<TeamManager> fillsTeams{
    nullptr,
    {{"DoTeamAutoAdd", script::Method<[](const PtrsTo<record::team>& teams, const script::Function& reply) {
          if (!reply) return DoTeamAutoAdd(teams);
          if (const auto request = MakeFillRequest(teams); !request.additions.empty())
              MsgDelegate.SendMsg(request, true, MakeScriptReply(reply));
      }>}}};

}  // namespace

void DoTeamAutoAdd(const PtrsTo<record::team>& teams, Kept<void()> filled) {
    const auto request = MakeFillRequest(teams);
    if (request.additions.empty()) return;
    const auto lastChange = [] { return GetManager<PlayerDataMgr>().LastChangeNumber("teamsoldier"); };
    const auto haveCome = [lastChange, before = lastChange()] { return lastChange() != before; };
    // Waits for the teams' new records. A fight that starts before they arrive would have fewer soldiers here
    // than on the server.
    AskServer(request, [haveCome, filled] { AwaitRecords(haveCome, filled, WaitMode::PlayerWaits); });
}
