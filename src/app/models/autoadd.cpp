#include "app/models/autoadd.h"

#include "app/controls/askserver.h"
#include "app/controls/recordwait.h"
#include "app/controls/scriptreply.h"
#include "app/models/screens.h"
#include "native/tags/army.h"
#include "record/army.h"
#include "rules/army/teammgr.h"
#include "rules/records/playerdatamgr.h"

namespace {

// The values of the request; empty if there are no soldiers to add.
std::vector<script::Value> MakeFillRequestValues(const PtrsTo<record::team>& teams) {
    TeamManager::FillPlan plan = Teams().PlanAutoAdd(teams);
    if (plan.fills.empty()) {
        if (plan.outcome == Formation::Outcome::Lacking) TellPlayer("当前没有后备兵力，请去兵营造兵", true);
        return {};
    }
    std::vector<script::Value> values{static_cast<int64_t>(plan.fills.size())};
    for (const TeamManager::Addition& fill : plan.fills)
        values.insert(values.end(), {fill.teamId, fill.tmplId, fill.level, fill.pos});
    return values;
}

const ManagerPart<TeamManager> fillsTeams{
    nullptr,
    {{"DoTeamAutoAdd", script::Method<[](const PtrsTo<record::team>& teams, const script::Function& reply) {
          if (!reply) return DoTeamAutoAdd(teams);
          if (const auto values = MakeFillRequestValues(teams); !values.empty())
              MsgDelegate.SendSimpleWaitingMsg(MSG_TAG::Team_AddMultSoldier, values, true,
                                               MakeScriptReply(reply));
      }>}}};

}  // namespace

void DoTeamAutoAdd(const PtrsTo<record::team>& teams, Kept<void()> filled) {
    const auto values = MakeFillRequestValues(teams);
    if (values.empty()) return;
    const auto lastChange = [] { return GetManager<PlayerDataMgr>().LastChangeNumber("teamsoldier"); };
    const auto haveCome = [lastChange, before = lastChange()] { return lastChange() != before; };
    // Waits for the teams' new records. A fight that starts before they arrive would have fewer soldiers here
    // than on the server.
    AskServer(MSG_TAG::Team_AddMultSoldier, values,
              [haveCome, filled] { AwaitRecords(haveCome, filled, WaitMode::PlayerWaits); });
}
