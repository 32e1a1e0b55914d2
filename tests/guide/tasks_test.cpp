// Chapters, lists of steps and conditions.
#include "app/controls/feedback.h"
#include "app/models/screens.h"
#include "app/models/steplists.h"
#include "config/tasks.h"
#include "guide/guidegame.h"
#include "record/army.h"
#include "record/goods.h"
#include "record/guide.h"
#include "record/warmap.h"
#include "row/player.h"
#include "rules/clock/servertime.h"
#include "rules/war/warpause.h"

namespace {

struct TaskModel : GuideGame {
    void SetUp() override {
        GuideGame::SetUp();
        Screens().floatMsg = [this](const std::string& text, bool good) {
            told += (good ? "+" : "-") + text;
        };
        Screens().flyReward = [this](const Drop& reward, const std::string&) {
            told += "*" + std::to_string(reward.param);
        };
    }
    void TearDown() override {
        Screens().floatMsg = [](const std::string& text, bool good) { FloatMsg(text, good); };
        Screens().flyReward = nullptr;
        GuideGame::TearDown();
    }
    static void Run(const std::string& list) { Steps().DoTaskTmplGoTo(Lua(list).AsTable()); }
    std::string Told() { return std::exchange(told, {}); }
    std::string told;
};

}  // namespace

TEST_F(TaskModel, ChaptersCountTheTasksDoneOnEveryChain) {
    // Chapter 1 has four tasks of the first chain and one of the second.
    Table("taskchapters/201", "{[1]=4,[2]=1}");
    Table("taskchapters/202", "{[1]=1}");
    Table("tasks/201", "{id=201, prevId=0, value=5, reward={}}");
    Table("tasks/202", "{id=202, prevId=0, value=5, reward={}}");
    Add<record::task>({.tmplId = 201, .value = 1});
    auto& second = Add<record::task>({.tmplId = 202, .value = 1});
    Add<record::task>({.tmplId = 1101, .value = -1});
    SendChanges();
    EXPECT_EQ(Tasks().GetChapterValue()[1], 5);
    EXPECT_EQ(Tasks().GetCurrentChapterId().id(), 1);
    EXPECT_TRUE(Tasks().HaveChapterReward());
    second.Set({.value = -1});
    auto& taken = Add<record::chapter>({.tmplId = 1});
    SendChanges();
    EXPECT_EQ(Tasks().GetCurrentChapterId().id(), 2);
    taken.Set({.tmplId = 8});  // the last chapter
    SendChanges();
    EXPECT_EQ(Tasks().GetCurrentChapterId().id(), 8);
    EXPECT_FALSE(Tasks().HaveChapterReward());
}

TEST_F(TaskModel, AChapterCountsOnlyTasksThatItsRewardNeeds) {
    auto &kings = Add<record::task>({.tmplId = 50301}), &countrys = Add<record::task>({.tmplId = 65001});
    for (const int64_t value : {0, -1}) {
        kings.Set({.value = value});
        countrys.Set({.value = value});
        SendChanges();
        for (const int64_t chapter : {2, 8}) {
            const int64_t needed = Tasks().GetChapterTmpl().at(chapter).Int("value");
            EXPECT_EQ(Tasks().GetChapterValue()[chapter], needed)
                << chapter << " is the chapter, the tasks have the value " << value;
        }
    }
}

TEST_F(TaskModel, TheQuickTaskIsTheFirstOfItsChapter) {
    Table("tasks/221", "{id=221, prevId=0, sort=1, value=5, reward={}}");  // belongs to no chapter
    Add<record::task>({.tmplId = 221});
    Add<record::task>({.tmplId = 1101});
    Add<record::task>({.tmplId = 65000});
    Add<record::chapter>({.tmplId = 1});
    auto& main = Add<record::task>({.tmplId = 50101});
    SendChanges();
    EXPECT_EQ(Tasks().PickQuickTask().tmpl.id(), 50101);
    main.Set({.value = -1, .completeTmplId = 50101});
    SendChanges();
    EXPECT_TRUE(Tasks().PickQuickTask().complete);
    main.Set({.completeTmplId = 0});
    SendChanges();
    EXPECT_EQ(Tasks().PickQuickTask().tmpl.id(), 65000);
}

TEST_F(TaskModel, TheRecruitingTaskNeedsATicketWhileTheWarRests) {
    constexpr int recruit = 50389, barracks = 50388, ticket = 174;
    Add<row::dsplayerinfo>({.infoPlayerId = PlayerId(), .countryId = 0, .warCount = 1});
    for (int task : {recruit, barracks}) Add<record::task>({.tmplId = task});
    SendChanges();
    ASSERT_TRUE(IsWarPaused());
    EXPECT_EQ(Tasks().PickQuickTask().tmpl.id(), barracks);
    Add<record::item>({.tmplId = ticket, .stack = 1});
    SendChanges();
    EXPECT_EQ(Tasks().PickQuickTask().tmpl.id(), recruit);
}

TEST_F(TaskModel, LeavingASeasonBringsTasksInTheCity) {
    constexpr int hall = 50502, barracks = 50388;
    constexpr int64_t hour = 3600;
    Add<row::dsplayerinfo>({.infoPlayerId = PlayerId(), .countryId = 0, .warCount = 1});
    for (int task : {barracks, hall}) Add<record::task>({.tmplId = task});
    SendChanges();
    for (const auto& [rest, next] : {std::pair{12 * hour, barracks}, {5 * secondsPerDay, hall}}) {
        SetWarResumeTime(ServerTime() + rest);
        EXPECT_EQ(Tasks().PickQuickTask().tmpl.id(), next);
    }
    SetWarResumeTime(0);
}

TEST_F(TaskModel, RewardsOfAllCompletedTasksFlyLatestFirst) {
    for (int id : {210, 211, 212})
        Table("tasks/" + std::to_string(id),
              "{id=" + std::to_string(id) + ", prevId=" + std::to_string(id == 210 ? 0 : id - 1) +
                  ", value=5, name='a', reward={{type=1, param=" + std::to_string(id) + ", value=9}}}");
    auto& task = Add<record::task>({.tmplId = 210, .value = 1});
    SendChanges();
    task.Set({.tmplId = 212});
    SendChanges();
    EXPECT_EQ(Told(), "*211*210");
    task.Set({.value = -1, .completeTmplId = 212});  // the player takes the reward by hand
    SendChanges();
    EXPECT_EQ(Told(), "");
}

TEST_F(TaskModel, StepListsOpenScreensAndCallFunctions) {
    Run("{function() return nil end, {type=4, param={'一', true}}, {type=6, viewName='base.view.uialert', "
        "param={'二{1}', 5}},"
        " function() return false end, {type=4, param={'三', true}}}");
    EXPECT_EQ(Told(), "+一-二5");
    Run("{{type=5, mgrName='task.taskmgr', funcName='Dance', param={}}, {type=4, param={'一', false}}}");
    EXPECT_EQ(Told(), "-一");
    EXPECT_TRUE(TakeErrors().empty());  // an error would end the connection
    Run("{{type=4, param={'彩', {r=1, g=2, b=3}}}}");
    EXPECT_EQ(dynamic_cast<engine::Text&>(Find("FloatMsg")).TextColor(), (engine::Color{1, 2, 3}));
    Run("{function() return missing.level > 5 end, {type=4, param={'四', true}}}");
    EXPECT_EQ(Told(), "");
    EXPECT_EQ(TakeErrors().size(), 1);
    Run("{{type=2, param={'base.view.uiemptyview','ui/common/hint.csb'}}, {type=3, "
        "viewName='base.view.uiemptyview', funcName='setVisible', param={false}}}");
    Run("{{type=1, param={'war.unheardof'}}, {type=4, param={'三', true}}}");
    EXPECT_EQ(Told(), "-功能暂未开启");
    EXPECT_THROW(Steps().TriggerOpt(99999), base::Mismatch);
    Steps().TriggerOpt(0);
}

TEST_F(TaskModel, TheFirstAlternativeWhoseCheckPassesIsRun) {
    Add<record::soldier>({.tmplId = 1101, .level = 6});
    Add<record::soldier>({.tmplId = 1102, .level = 1});
    SendChanges();
    auto fires = [this](const std::string& check) {
        bool fired = Steps().TriggerCondition(
            Lua("{{check=" + check + "}, {check=" + check + ", opt={opt={{type=4,param={'一', false}}}}}}"));
        EXPECT_EQ(Told(), fired ? "-一" : "") << check;
        return fired;
    };
    EXPECT_TRUE(fires("{type=2, param={name='soldier'}, value=2}"));
    EXPECT_FALSE(fires("{type=2, param={name='soldier'}, value=3}"));
    EXPECT_TRUE(fires("{{type=2, param={name='soldier', value='level'}, value=7, opt='='}}"));
    EXPECT_TRUE(
        fires("{{type=2, param={name='soldier', filter={level={opt='&', value=4}}}, value=1, opt='='}}"));
    EXPECT_FALSE(fires("{{type=2, param={name='soldier', filter={level={opt='?', value=4}}}, value=1}}"));
    EXPECT_FALSE(fires("{function() return true end, function() end}"));
    EXPECT_FALSE(fires("{{type=3}}"));
    EXPECT_FALSE(Steps().TriggerCondition(0));

    Add<record::team>({.dataId = 1});
    auto& unit = Add<record::teamsoldier>({.teamId = 1, .tmplId = 1101, .level = 6, .amount = 1});
    SendChanges();
    EXPECT_TRUE(Steps().TriggerCondition(2051019)) << "the teams are too weak to continue";
    unit.Set({.amount = 100000});
    SendChanges();
    EXPECT_FALSE(Steps().TriggerCondition(2051019));
}

TEST_F(TaskModel, TheKingsTaskWaitsDuringASiege) {
    Add<record::chapter>({.tmplId = 1});
    Add<record::task>({.tmplId = 65001});
    auto& other = Add<record::task>({.tmplId = 65000});
    auto& army = Add<record::warguidearmy>({.moveEndTime = 900});
    SendChanges();
    auto go = [&] {
        SendChanges();
        Steps().DoTaskTmplGoTo(Tasks().GetTaskTmpl(50130).goto_());
        return Told();
    };
    EXPECT_EQ(go(), "-正在攻城，可先做其他任务");
    army.Set({.moveEndTime = 0});
    EXPECT_EQ(go(), "");
    army.Set({.status = -1});
    EXPECT_EQ(go(), "-正在攻城，可先做其他任务");
    other.Set({.value = -1, .completeTmplId = 65000});  // nothing else is left to do
    EXPECT_EQ(go(), "");
}
