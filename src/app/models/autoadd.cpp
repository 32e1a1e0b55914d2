#include "app/models/autoadd.h"

#include "app/controls/askserver.h"
#include "app/controls/recordwait.h"
#include "app/controls/scriptreply.h"
#include "app/models/screens.h"
#include "native/tags/army.h"
#include "rules/army/teammgr.h"
#include "rules/records/playerdatamgr.h"

namespace {

// The values of the request; empty if there are no soldiers to add.
std::vector<script::Value> Request(const RecordList& teams) {
    TeamManager::FillPlan plan = Teams().PlanAutoAdd(teams);
    if (plan.fills.empty()) {
        if (plan.outcome == Formation::Outcome::Lacking) TellPlayer("当前没有后备兵力，请去兵营造兵", true);
        return {};
    }
    std::vector<script::Value> values{static_cast<int64_t>(plan.fills.size())};
    for (const TeamManager::Fill& fill : plan.fills)
        values.insert(values.end(), {fill.teamId, fill.tmplId, fill.level, fill.pos});
    return values;
}

const ManagerPart<TeamManager> fillsTeams{
    nullptr, {{"DoTeamAutoAdd", script::Method<[](const RecordList& teams, const script::Function& reply) {
                   if (!reply) return DoTeamAutoAdd(teams);
                   if (const auto values = Request(teams); !values.empty())
                       MsgDelegate.SendSimpleWaitingMsg(MSG_TAG::Team_AddMultSoldier, values, true,
                                                        MakeScriptReply(reply));
               }>}}};

}  // namespace

void DoTeamAutoAdd(const RecordList& teams, std::function<void()> filled) {
    const auto values = Request(teams);
    if (values.empty()) return;
    const auto lastChange = [] { return GetManager<PlayerDataMgr>().ChangedAt("teamsoldier"); };
    const auto haveCome = [lastChange, before = lastChange()] { return lastChange() != before; };
    // Waits for the records: a fight that starts right away would have fewer soldiers than the server counts.
    AskServer(MSG_TAG::Team_AddMultSoldier, values,
              [haveCome, filled] { AwaitRecords(haveCome, filled, Meanwhile::PlayerWaits); });
}
