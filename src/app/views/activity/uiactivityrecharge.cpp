#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/feedback.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/markup.h"
#include "app/controls/tableviewutil.h"
#include "app/views/activity/activitypage.h"
#include "app/views/base/features.h"
#include "app/views/base/modelinits.h"
#include "app/views/war/country/rewardslots.h"
#include "config/activities.h"
#include "engine/button.h"
#include "engine/loadingbar.h"
#include "engine/richtext.h"
#include "message/activity.h"
#include "record/activity.h"
#include "rules/clock/servertime.h"
#include "rules/economy/activitymgr.h"
#include "rules/records/sortby.h"
#include "rules/tables/localization.h"

using namespace engine;
using namespace RechargeActivityDef;

namespace {

RechargeRewards& Rewards() { return Activities().recharges; }

// One reward: its condition, the player's progress, and what it contains.
class UIActivityRechargeNode final : public ViewBase {
    Member<RichText> titlepay{*this, "titlepay"};
    Member<Node> imgHasGet{*this, "imgHasGet"};
    Maybe<Node> ndDrops{*this, "ndDrops"};
    Members<RewardSlot> comReward{*this, "comReward"};  // separate slots in layouts without the "ndDrops" row
    Member<LoadingBar> pgExp{*this, "pgExp"};
    Member<engine::Text> lbExp{*this, "lbExp"};
    Member<Button> btnGetReward{*this, "btnGetReward"}, btnGoto{*this, "btnGoto"};
    PtrTo<record::recharge> event;
    config::spendingreward tier;

    void onCreate(CallArgs) override {
        btnGetReward->OnClick([this] { TakeReward(); });
        btnGoto->OnClick([] { OpenFeature("activity.uipurchase"); });
    }

    void TakeReward() {
        RechargeRewards::Tier state = Rewards().JudgeSingleRewardCanget(*event, tier);
        if (!state.reached) return FloatMsg("条件未完成", false);
        if (state.taken) return FloatMsg("已经领取奖励", false);
        AskServer(*this, request::Activity_GetRechargeReweard{.actId = event->actId(), .tier = tier.id()},
                  [drops = tier.dropList()] { OpenFeature("bag.uibagget", drops); });
    }

  public:
    void onUpdate(const PtrTo<record::recharge>& record, const config::spendingreward& row) {
        event = record;
        tier = row;
        RechargeRewards::Tier state = Rewards().JudgeSingleRewardCanget(*event, tier);
        int64_t type = Rewards().TypeOf(*event);
        titlepay->SetVisible(true);
        titlepay->SetText(ParseFace(ApplyDesc(tier.name())));
        const DropList drops = ReadDrops(tier.dropList());
        if (ndDrops) ShowDropRow(*ndDrops, drops, {.named = false});
        ShowRewards(comReward, drops);
        for (const RewardSlot& slot : comReward)
            if (const NodePtr name = slot.BoundNode("lbName")) name->SetVisible(false);
        double share = state.needed > 0
                           ? 100.0 * static_cast<double>(state.progress) / static_cast<double>(state.needed)
                           : 100;
        pgExp->SetPercent(static_cast<float>(share));
        if (type == RechargeType_DayPayment || type == RechargeType_TotalPayment)
            lbExp->SetText(GetDesc("{1}%", static_cast<int64_t>(share)));
        else
            SetLocalString(*lbExp, state.progress, state.needed);
        imgHasGet->SetVisible(state.taken);
        btnGetReward->SetVisible(state.reached && !state.taken);
        btnGoto->SetVisible(!state.reached && !state.taken && type != RechargeType_DayCost &&
                            type != RechargeType_TotalCost);
    }
};

// An event that rewards paying or spending certain amounts.
class UIActivityRecharge final : public ViewBase {
    Member<engine::Text> lbTimeBegin{*this, "lbTimeBegin"}, lbTimeEnd{*this, "lbTimeEnd"};
    Member<Node> panellist{*this, "panellist"};
    std::shared_ptr<ListView> list;
    int64_t id = 0;

    void onCreate(CallArgs args) override {  // dataId of the event's record
        id = args[0].Int();
        list = AddGrid(*panellist,
                       {.viewName = "activity.uiactivityrechargenode",
                        .cellSize = {728, 108},
                        .update = [this](UIActivityRechargeNode& cell, const config::spendingreward& tier) {
                            if (auto event = GetRecord<record::recharge>(id)) cell.onUpdate(event, tier);
                        }});
        Refresh();
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        auto event = GetRecord<record::recharge>(id);
        if (!event) return;
        SetLocalString(*lbTimeBegin, getTimeStr(event->beginTime()));
        SetLocalString(*lbTimeEnd, getTimeStr(event->endTime()));
        const std::vector<config::spendingreward>& tiers = Rewards().GetRechargeList(event->gropId());
        list->UpdateData(ListRows(tiers.begin(), tiers.end()));
    }
};

const ViewClass activityRechargeView{
    "activity.uiactivityrecharge", {.layout = "ui/activity/activity_recharge.csb"}, Make<UIActivityRecharge>};
const ViewClass activityRechargeNodeView{"activity.uiactivityrechargenode",
                                         {.layout = "ui/activity/activity_recharge_node.csb"},
                                         Make<UIActivityRechargeNode>};

const ActivityPage activityRechargePage{
    "recharge", {.tabs = [] {
        auto events = AllRecords<record::recharge>();
        std::erase_if(events, [](const auto& event) { return !IsInFuture(event->endTime()); });
        SortBy(events, &record::recharge::actId);
        std::vector<ActivityTab> tabs;
        for (const auto& event : events)
            tabs.push_back({.id = event->dataId(), .name = Rewards().NameOf(*event), .dot = [event] {
                                return Rewards().HaveRechargeRewardGet(
                                    event.get(), Rewards().GetRechargeList(event->gropId()));
                            }});
        return tabs;
    }}};

}  // namespace
