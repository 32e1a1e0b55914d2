#include "app/models/autoadd.h"

#include "app/models/screens.h"
#include "native/tags/army.h"
#include "rules/army/teammgr.h"

namespace {
const ManagerPart<TeamManager> fillsTeams{
    nullptr,
    {{"DoTeamAutoAdd", script::Method<[](const RecordList& teams, const std::function<void()>& filled) {
          DoTeamAutoAdd(teams, filled);
      }>}}};
}  // namespace

void DoTeamAutoAdd(const RecordList& teams, Agreed filled) {
    TeamManager::FillPlan plan = Teams().PlanAutoAdd(teams);
    if (plan.fills.empty()) {
        if (plan.outcome == Formation::Outcome::Lacking) TellPlayer("当前没有后备兵力，请去兵营造兵", true);
        return;
    }
    std::vector<script::Value> values{static_cast<int64_t>(plan.fills.size())};
    for (const TeamManager::Fill& fill : plan.fills)
        values.insert(values.end(), {fill.teamId, fill.tmplId, fill.level, fill.pos});
    AskServer(MSG_TAG::Team_AddMultSoldier, values, std::move(filled));
}
