#include "app/models/autoadd.h"

#include "app/controls/feedback.h"
#include "app/models/screens.h"
#include "native/tags/army.h"
#include "rules/army/teammgr.h"

void TellApart(const Formation::Apart& apart) {
    const bool isTeamBehind = apart.level < apart.waiting;
    const auto isBehind = [&](const TeamManager::Veteran& group) {
        return group.tmplId == apart.tmplId && group.level == std::min(apart.level, apart.waiting);
    };
    if (std::ranges::none_of(Teams().GetAllVeteranSoldiers(), isBehind))  // their type has lost levels
        return TellPlayer("后备士兵的等级不同，请先把队伍里的同种士兵移出", false);
    Confirm({.text = isTeamBehind ? "后备新兵的等级更高，先晋升队伍里的老兵，才能编在一起。"
                                  : "后备士兵的等级较低，先晋升他们，才能编在一起。",
             .ok = [] { PopUp("team.uiteamveteran"); },
             .okTitle = "晋升老兵"});
}

void TellShort(Formation::Outcome outcome, const std::optional<Formation::Apart>& apart) {
    if (apart) return TellApart(*apart);
    if (outcome == Formation::Outcome::Lacking) TellPlayer("当前没有后备兵力，请去兵营造兵", false);
}

void DoTeamAutoAdd(const RecordList& teams, Agreed filled) {
    TeamManager::FillPlan plan = Teams().PlanAutoAdd(teams);
    TellShort(plan.outcome, plan.apart);
    if (plan.fills.empty()) return;
    std::vector<script::Value> values{static_cast<int64_t>(plan.fills.size())};
    for (const TeamManager::Fill& fill : plan.fills)
        values.insert(values.end(), {fill.teamId, fill.tmplId, fill.level, fill.pos});
    AskServer(MSG_TAG::Team_AddMultSoldier, values, std::move(filled));
}
