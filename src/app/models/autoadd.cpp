#include "app/models/autoadd.h"

#include "app/controls/feedback.h"
#include "app/models/screens.h"
#include "native/tags/army.h"
#include "rules/army/teammgr.h"

void OfferRaising() {
    Confirm({.text = "后备新兵的等级更高，先晋升队伍里的老兵，才能编在一起。",
             .ok = [] { PopUp("team.uiteamveteran"); },
             .okTitle = "晋升老兵"});
}

void TellShort(Formation::Outcome outcome) {
    if (outcome == Formation::Outcome::Lacking) TellPlayer("当前没有后备兵力，请去兵营造兵", false);
    if (outcome == Formation::Outcome::OtherLevel) OfferRaising();
}

void DoTeamAutoAdd(const RecordList& teams, Agreed filled) {
    TeamManager::FillPlan plan = Teams().PlanAutoAdd(teams);
    if (plan.fills.empty()) return TellShort(plan.outcome);
    std::vector<script::Value> values{static_cast<int64_t>(plan.fills.size())};
    for (const TeamManager::Fill& fill : plan.fills)
        values.insert(values.end(), {fill.teamId, fill.tmplId, fill.level, fill.pos});
    AskServer(MSG_TAG::Team_AddMultSoldier, values, std::move(filled));
}
