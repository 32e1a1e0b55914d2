// A row of the task list: description, progress and reward.
#pragma once
#include "config/tasks.h"
#include "engine/button.h"
#include "engine/text.h"
#include "packages/mvc/viewbase.h"
#include "rules/records/records.h"

class UITinyTask final : public ViewBase {
  public:
    // `row`: a "task" record, or a table with `tmplId` and `over` for a finished task.
    void onUpdate(const script::Value& row, std::function<void()> closePopup);

  private:
    void onCreate(CallArgs args) override;
    void ShowRewards();
    void Collect();

    Member<engine::Text> taskName{*this, "taskName"}, taskProcess{*this, "taskProcess"};
    Member<engine::Node> rewardNode{*this, "rewardNode"}, panelAll{*this, "panelAll"};
    Member<engine::Button> btComplete{*this, "btComplete"}, btGoto{*this, "btGoto"};
    Member<engine::Node> iconFinish{*this, "iconFinish"}, iconNotFinish{*this, "iconNotFinish"},
        finish{*this, "finish"};

    script::Value row_;
    config::task tmpl_;
    std::function<void()> closePopup_;
    std::vector<engine::NodePtr> costs_;
};

// Animates the rewards of a task template from `source` to the currency bars.
void FlyTaskRewards(const config::task& task, engine::Vec2 source);
