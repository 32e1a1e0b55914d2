#include "app/views/war/uiwardispatchteamnode.h"

#include "app/controls/colorutil.h"
#include "app/controls/feedback.h"
#include "app/controls/listening.h"
#include "app/controls/timeutil.h"
#include "rules/tables/localization.h"

using namespace engine;

void UIWarDispatchTeamNode::onCreate(CallArgs args) {  // args: callback for taps
    TeamRow::onCreate(args);
    updateFunc = args[0].AsFunction();
    OnTap([this] {
        if (!teamInfo) return;
        onTouch();
        onUpdate(*teamInfo, cityId, countryId);
        if (updateFunc) updateFunc();
    });
}

void UIWarDispatchTeamNode::onUpdate(DispatchTeam& team, int64_t city, int64_t country) {
    teamInfo = &team;
    cityId = city;
    countryId = country;
    ShowTeam(team.data);
    const MarchPlan plan = MarchPlan::Of(*team.data, city, country);
    refusal_ = plan.refusal;
    team.isGray = !refusal_.empty();
    // Marching teams aren't chosen by default.
    if (!team.sel) team.sel = !team.isGray && !plan.moveEndTime;
    GrayNode(*lyBg, team.isGray);
    // Queued after the soldier cards, which are created in the same queue.
    DelayCallQueue(WeakCallback([this, isGray = team.isGray] {
        for (Node& slot : ndSoldier) GrayNode(slot, isGray);
    }));
    ShowChosen(!team.isGray && *team.sel);
    ShowRefusal(GetDesc(refusal_));
    lbTimeBg->SetVisible(!team.isGray);
    ShowTravelTime(plan);
}

void UIWarDispatchTeamNode::ShowTravelTime(const MarchPlan& plan) {
    if (plan.EndTime())
        SetTimeCountDown(
            *lbTime, [plan](int64_t) { return MarchTime(plan.RemainingSeconds()); }, plan.EndTime());
    else {
        StopTimeCountDown(*lbTime);
        lbTime->SetText(MarchTime(plan.RemainingSeconds()));
    }
}

void UIWarDispatchTeamNode::onTouch() {
    if (teamInfo->isGray) return FloatMsg(refusal_, false);
    teamInfo->sel = !*teamInfo->sel;
}

namespace {
const ViewClass warDispatchTeamNodeView{"war.uiwardispatchteamnode",
                                        {.layout = "ui/campaign_battle/campaign_expedition_node.csb"},
                                        Make<UIWarDispatchTeamNode>};
}
