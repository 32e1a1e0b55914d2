#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/colorutil.h"
#include "app/controls/feedback.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/rowplaces.h"
#include "app/controls/tableviewutil.h"
#include "app/controls/timeutil.h"
#include "app/models/guide/guidemgr.h"
#include "app/views/activity/activitypage.h"
#include "app/views/base/dropflight.h"
#include "app/views/base/modelinits.h"
#include "config/tasks.h"
#include "engine/button.h"
#include "engine/palette.h"
#include "message/tasks.h"
#include "record/activity.h"
#include "record/guide.h"
#include "rules/clock/servertime.h"
#include "rules/economy/activitymgr.h"
#include "rules/tables/localization.h"
#include "rules/tasks/taskmgr.h"

using namespace engine;

namespace {

struct Goal {
    explicit Goal(PtrTo<record::task> task)
        : record(std::move(task)), tmpl(Tasks().GetTaskTmpl(record->tmplId())) {}
    int64_t Needed() const { return tmpl.value(); }
    int64_t Progress() const { return record->value() == -1 ? Needed() : record->value(); }
    bool IsReached() const { return Progress() >= Needed(); }
    bool IsRewardTaken() const { return IsReached() && record->completeTmplId() == 0; }
    CostList Rewards() const {  // only currencies and items, since the page can't show others
        CostList rewards = ReadCosts(tmpl.reward());
        std::erase_if(rewards, [](const Cost& reward) {
            return reward.type != DROP_TYPE::Currency && reward.type != DROP_TYPE::Item;
        });
        return rewards;
    }

    PtrTo<record::task> record;
    config::task tmpl;
};

constexpr int64_t lastDay = 7;

PtrTo<record::aimTask> GoalDayRecord() { return OneRecord<record::aimTask>(); }

// The current day's goals for which the player has a "task" record, in the order of the day's task list.
std::vector<Goal> Goals() {
    auto day = GoalDayRecord();
    std::vector<Goal> goals;
    for (int64_t id : Activities().GetTaskList(day ? day->tmplId() : 1))
        if (auto task = OneRecord<record::task>({.tmplId = id}))
            if (Goal goal(task); goal.tmpl) goals.push_back(std::move(goal));
    return goals;
}

class UIActivityAimNode final : public ViewBase {
    Member<engine::Text> lbName{*this, "lbName"}, lbProgress{*this, "lbProgress"};
    Member<Node> ndRewards{*this, "ndRewards"}, lbTaken{*this, "lbTaken"};
    Member<Button> btTake{*this, "btTake"};
    std::optional<Goal> goal;

    void onCreate(CallArgs) override {
        btTake->OnClick([this] { TakeReward(); });
    }

    void TakeReward() {
        if (!goal) return;
        if (goal->IsRewardTaken()) return FloatMsg("已经领取奖励", false);
        if (!goal->IsReached()) return FloatMsg("任务尚未完成", false);
        AskServer(*this, request::Task_Complete{.taskId = goal->record->dataId()},
                  [this, rewards = goal->Rewards()] {
                      for (const Cost& reward : rewards)
                          FlyDrop({reward.type, reward.param, reward.value}, ndRewards->ToWorld({}));
                  });
    }

  public:
    void onUpdate(const PtrTo<record::task>& task) {
        goal.emplace(task);
        lbName->SetText(GetDesc(goal->tmpl.name()));
        lbProgress->SetText(GetDesc("({1}/{2})", goal->Progress(), goal->Needed()));
        AvoidOverlap(*lbProgress, *lbName);
        lbProgress->SetTextColor(PaletteColor(goal->IsReached() ? "leaf" : "mist"));
        lbTaken->SetVisible(goal->IsRewardTaken());
        btTake->SetVisible(!goal->IsRewardTaken());
        GrayNode(*btTake, !goal->IsReached());
        ShowCostLine(*ndRewards, goal->Rewards(), {.checksColour = false}, 15);
    }
};

// Daily goals for the player's first seven days, four per day.
class UIActivityAim final : public ViewBase {
    Member<engine::Text> lbTime{*this, "lbTime"}, lbDay{*this, "lbDay"};
    Member<Node> lyList{*this, "lyList"};
    std::shared_ptr<ListView> list;

    void onCreate(CallArgs) override {
        list = AddGrid(*lyList, {.viewName = "activity.uiactivityaimnode",
                                 .cellSize = {655, 66},
                                 .update = [](UIActivityAimNode& cell, const PtrTo<record::task>& task) {
                                     cell.onUpdate(task);
                                 }});
        Refresh();
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        auto day = GoalDayRecord();
        SetLocalString(*lbDay, day ? day->tmplId() : 1);
        SetTimeCountDown(*lbTime, {}, day ? day->endTime() : 0);
        ListRows rows;
        for (const Goal& goal : Goals()) rows.emplace_back(goal.record);
        list->UpdateData(std::move(rows));
    }
};

const ViewClass activityAimView{
    "activity.uiactivityaim", {.layout = "ui/activity/activity_aim.csb"}, Make<UIActivityAim>};
const ViewClass activityAimNodeView{
    "activity.uiactivityaimnode", {.layout = "ui/activity/activity_aim_node.csb"}, Make<UIActivityAimNode>};
const ActivityPage activityAimPage{
    "aim",
    {.shows =
         [] {
             auto day = GoalDayRecord();
             return IsFuncOpen(GuideMgr::FuncDef_AimTask) && day && IsInFuture(day->endTime()) &&
                    day->tmplId() <= lastDay;
         },
     .dot =
         [] {
             std::vector<Goal> goals = Goals();
             return std::any_of(goals.begin(), goals.end(),
                                [](const Goal& goal) { return goal.IsReached() && !goal.IsRewardTaken(); });
         }}};

}  // namespace
