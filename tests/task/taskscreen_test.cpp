// Tests the task popup on the development server.
#include "app/controls/popup.h"
#include "app/controls/viewstack.h"
#include "app/views/base/rewardbar.h"
#include "app/views/task/tasklist.h"
#include "native/tags/tasks.h"
#include "record/city.h"
#include "record/guide.h"
#include "rules/tasks/taskmgr.h"
#include "support/onlinegame.h"

using namespace engine;

namespace {

// A currency bar that tells where rewards fly to, and counts the pieces that arrive.
struct Bar : Node, RewardBar {
    int pieces = 0;
    std::string Name() const override { return "city.uicitymainuicurrency"; }
    std::optional<Vec2> GetResDestPos(int64_t) const override { return Vec2{900, 600}; }
    void AddCurrency(int64_t, int64_t) override { ++pieces; }
};

struct TaskScreen : OnlineGame {
    void SetUp() override {
        OnlineGame::SetUp();
        Scene().AddChild(bar);
    }
    void TearDown() override {
        while (ViewStack.size()) ViewStack.popView();
        OnlineGame::TearDown();
    }
    record::task& Task(int64_t tmplId) { return World().FindOrThrow<record::task>({.tmplId = tmplId}); }
    void Finish(int64_t tmplId, bool rewardWaits) {
        Task(tmplId).Set({.value = -1, .completeTmplId = rewardWaits ? tmplId : 0});
    }
    void Begin(int64_t former, int64_t tmplId) {  // sets `tmplId` as the current task, not completed yet
        Finish(former, false);
        Task(former).Set({.tmplId = tmplId, .value = 0});
        for (auto* building : World().All<record::homebuilding>()) building->Set({.level = 1});
    }
    void Show() {
        SyncWorld();
        popup = Open("task.uitask");
        Step(0.5);
    }
    void EndStory() {
        while (ViewPtr story = FindSceneView("plot.uiplot")) story->RemoveFromParent();
        Step(0.1);
    }
    std::shared_ptr<Bar> bar = New<Bar>();
    ViewPtr popup;
};

}  // namespace

TEST_F(TaskScreen, ARewardFliesOnceTheServerHasGivenIt) {
    Finish(65000, true);
    Show();
    TakeScreenshot("tasks_reward");
    EXPECT_TRUE(Shows("btnTask"));
    EXPECT_FALSE(Shows("btnChapter"));
    Tap("btComplete");
    EXPECT_TRUE(RunUntil([&] { return bar->pieces > 0; }));
    EXPECT_FALSE(Shows("btComplete"));
    EXPECT_TRUE(Shows("btnChapter"));
}

TEST_F(TaskScreen, ARefusedRewardDoesNotFly) {
    Finish(65000, true);
    Show();
    server.DelayReply(MSG_TAG::Task_Complete, 60);
    Tap("btComplete");
    server.Broadcast(TqrNetMsg(MSG_TAG::Task_Complete).Write("任务尚未完成"));  // a refusal
    EXPECT_FALSE(RunUntil([&] { return bar->pieces > 0; }, 3));
}

TEST_F(TaskScreen, AllRewardsCanBeClaimedAtOnce) {
    Finish(65000, true);
    Finish(50223, true);
    Show();
    EndStory();  // the chapter is complete, and its story is shown
    Tap("btnTask");
    EXPECT_TRUE(RunUntil([&] { return bar->pieces > 0; }));
    EXPECT_FALSE(Shows("btnTask"));
}

TEST_F(TaskScreen, GoingToATaskClosesTheList) {
    for (int64_t countrys : {65000, 65001, 62001}) World().Delete(Task(countrys));
    // 777777 is a task that only newer clients know.
    for (auto* task : World().All<record::task>()) task->Set({.completeTmplId = 777777});
    Show();
    Tap("btGoto");
    EXPECT_TRUE(RunUntil([&] { return Shows("lySoldierList"); }));
    EXPECT_FALSE(Shows("nodeTaskList"));
}

TEST_F(TaskScreen, OnlyTheChaptersTasksAreListed) {
    auto listed = [&](int64_t chapter, bool allDone) {
        SyncWorld();
        std::string ids;
        for (const script::Value& row : ListTasks(chapter, allDone).rows)
            ids += std::to_string(row["tmplId"].Int()) + (row["over"].IsTrue() ? "* " : " ");
        return ids;
    };
    Begin(50223, 10003);
    EXPECT_EQ(listed(1, false), "10003 10002* 10001* ");
    Begin(10003, 50012);  // a task of the next chapter
    EXPECT_EQ(listed(2, false), "50012 65000 65001 62001 50102* 50101* 50018* 50005* ")
        << "the country's tasks are listed when the war begins";
    Task(65000).Set({.tmplId = 777777});  // a task that only a newer server has
    EXPECT_EQ(listed(4, false), "50012 65001 62001 ");
    EXPECT_EQ(listed(2, true), "50012 65001 62001 ");
}

TEST_F(TaskScreen, FiveRewardsLeaveRoomForTheCount) {
    for (auto* task : World().All<record::task>()) World().Delete(*task);
    World().Add<record::task>({.tmplId = 50531});
    Show();
    const auto count = popup->Find<Node>("taskProcess");
    ASSERT_TRUE(count);
    EXPECT_LT(count->Parent()->Find<Node>("rewardNode")->WorldBox().Right(), count->WorldBox().x);
}

TEST_F(TaskScreen, GoalsOfTheFirstDaysAreNotListed) {
    World().Add<record::task>({.tmplId = 1101, .value = -1, .completeTmplId = 1101});
    Show();
    EXPECT_FALSE(Shows("btnTask"));
}

TEST_F(TaskScreen, ChaptersEndWithAReward) {
    Show();
    Tap("btnChapter");  // too early, so no request is sent
    Step(0.5);
    EXPECT_EQ(server.requests[MSG_TAG::Task_ChapterTake], 0);
    popup->RemoveFromParent();

    World().FindOrThrow<record::chapter>().Set({.tmplId = 1});
    Task(50223).Set({.tmplId = 50016});
    Finish(50016, false);
    Show();
    EXPECT_TRUE(FindSceneView("plot.uiplot"));
    EndStory();
    TakeScreenshot("tasks_chapter");
    Tap("btnChapter");
    ASSERT_TRUE(RunUntil([&] { return Shows("activity.uiactivityget"); }));
    EXPECT_EQ(OneRecord<record::chapter>()->tmplId(), 2);
    EXPECT_TRUE(RunUntil([&] { return !Shows("nodeTaskList"); }));
    Step(5);

    World().FindOrThrow<record::chapter>().Set({.tmplId = 8});
    for (auto [at, last] : {std::pair{50016, 50301}, {65000, 65023}, {65001, 65110}, {62001, 62001}}) {
        Task(at).Set({.tmplId = last});
        Finish(last, false);
    }
    Show();
    EXPECT_FALSE(Shows("panelchapter"));
    EXPECT_TRUE(Shows("activityOverName"));
    TakeScreenshot("tasks_over");
}
