#include "app/views/task/uitinytask.h"

#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/colorutil.h"
#include "app/controls/hastytap.h"
#include "app/models/steplists.h"
#include "app/views/base/costwidgets.h"
#include "app/views/base/dropflight.h"
#include "message/tasks.h"
#include "rules/economy/costmgr.h"
#include "rules/economy/droptypes.h"
#include "rules/tasks/taskmgr.h"

using namespace engine;

void FlyTaskRewards(const config::task& task, Vec2 source) {
    for (const Drop& reward : ReadDrops(task.reward())) FlyDrop(reward, source);
}

void UITinyTask::onCreate(CallArgs) {
    btComplete->OnClick([this] { Collect(); });
    btGoto->OnClick([this] {
        // A quick tap may be meant for the reward's button, which was in the same place.
        if (!tmpl_ || IsHastyTap()) return;
        const config::task task = tmpl_;
        closePopup_();
        Steps().GoToTask(task);
    });
}

void UITinyTask::onUpdate(const script::Value& row, std::function<void()> closePopup) {
    row_ = row;
    closePopup_ = std::move(closePopup);
    tmpl_ = Tasks().ClaimableTaskTmpl(row["completeTmplId"].Int());
    const bool collectable = bool(tmpl_);
    if (!collectable) tmpl_ = Tasks().GetTaskTmpl(row["tmplId"].Int());
    if (!tmpl_) return;
    taskName->SetText(tmpl_.name());

    const bool over = row["over"].IsTrue(), running = !over && !collectable;
    GrayNode(*panelAll, over);
    btGoto->SetVisible(running && tmpl_.goto_());
    btComplete->SetVisible(collectable);
    iconFinish->SetVisible(!running);
    iconNotFinish->SetVisible(running);
    finish->SetVisible(over);
    int64_t target = tmpl_.value();
    SetLocalString(*taskProcess, running ? row["value"].Int() : target, target);
    ShowRewards();
}

// Shows the currencies among the task's rewards. Other rewards aren't shown.
void UITinyTask::ShowRewards() {
    constexpr float gap = 15;
    size_t used = 0;
    float x = 0;
    for (const Drop& reward : ReadDrops(tmpl_.reward())) {
        if (reward.type != DROP_TYPE::Currency) continue;
        if (used == costs_.size()) {
            costs_.push_back(New<Node>());
            rewardNode->AddChild(costs_.back());
        }
        Node& node = *costs_[used++];
        node.SetVisible(true);
        node.SetPosition(x, 0);
        if (auto size = SetCost(node, {reward.type, reward.param, reward.amount}, {.checksColour = false}))
            x += size->width + gap;
    }
    for (; used < costs_.size(); ++used) costs_[used]->SetVisible(false);
    const float width = x - gap, room = rewardNode->ToLocal(taskProcess->ToWorld({})).x - gap;
    const float scale = room > 0 && width > room ? room / width : 1;
    for (const NodePtr& cost : costs_) {
        cost->SetScale(scale);
        cost->SetPosition(cost->Position().x * scale, 0);
    }
}

void UITinyTask::Collect() {
    if (row_["completeTmplId"].Int() == 0) return;
    // Keeps the task, since the row may show another one when the reply arrives.
    AskServer(*this, request::Task_Complete{.taskId = row_["dataId"].Int()},
              [task = tmpl_, from = rewardNode->ToWorld({})] { FlyTaskRewards(task, from); });
}

namespace {
const ViewClass tinyTaskView{"task.uitinytask", {.layout = "ui/task/task_main_node.csb"}, Make<UITinyTask>};
}
