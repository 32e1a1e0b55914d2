// Banner beside the task button with the player's next task. A tap leads
// to the task's target or claims its reward.
#pragma once
#include <set>

#include "engine/button.h"
#include "engine/particles.h"
#include "packages/mvc/viewbase.h"
#include "rules/records/perplayer.h"
#include "rules/tasks/taskmgr.h"

class TaskBanner {
  public:
    explicit TaskBanner(ViewBase& bar) : btTask{bar, "btTask"}, bar_(bar) {}
    void Start();  // call this after the bar's members were bound
    void onUpdateTask();

    // A light is shown while at least one of its tags is set.
    void setBtTaskLightTag(const std::string& tag, bool on);
    void setTaskQuickLightTag(const std::string& tag, bool on);

    Member<engine::Button> btTask;

  private:
    void HandleTap();
    void OpenTasks();
    void TakeReward();
    void ResizeTapArea(float room);
    void SlideIn(bool replaces);
    void AnnounceTask(const std::string& name);
    void Draw();
    void Flash(engine::Node& node, double wait, double fade);
    engine::NodePtr MakeFrameLight();

    ViewBase& bar_;
    Member<engine::Widget> taskQuick_{bar_, "taskQuick"};
    Member<engine::Node> taskNameBg_{bar_, "taskNameBg"}, taskComplete_{bar_, "taskComplete"};
    Maybe<engine::Node> taskReward_{bar_, "taskReward"}, taskGo_{bar_, "taskGo"};  // beside the text
    Maybe<engine::Particles> particleTask_{bar_, "particleTask"};  // played at the button for each new task
    Member<engine::Text> taskName_{bar_, "taskName"};
    Maybe<engine::Text> taskGoWord_{bar_, "taskGoWord"};

    // A new player's first task isn't announced as just accepted.
    PerPlayer<TaskMgr::QuickTask> shown_;
    PerPlayer<std::string> announced_;  // name of the last announced task
    bool hasCpReward_ = false;  // the banner offers the chapter's reward
    bool isSliding_ = false;
    std::set<std::string> btTaskLightTags_, taskQuickLightTags_;
    engine::NodePtr btTaskLight_, taskQuickLight_;  // created on first use
};
