// What functions in data tables get from the managers of tasks, stories, guides, alliances and events.
#include "guide/guidegame.h"
#include "record/activity.h"
#include "record/goods.h"
#include "record/guide.h"
#include "record/player.h"

namespace {

struct ManagerCalls : GuideGame {
    struct Case {
        const char *returned, *expected;
    };
    // Evaluates `returned`, in which `it` is the manager. Returns all results, separated by blanks.
    static std::string Evaluate(const std::string& manager, const std::string& returned) {
        const script::Function ask = Lua("function(it) return " + returned + " end").AsFunction();
        const script::Value it = FindManager(manager).shared_from_this();
        std::string told;
        for (const script::Value& result : ask.CallAll(script::Args(&it, 1)))
            told += (told.empty() ? "" : " ") + result.Text();
        return told;
    }
    static void Expect(const std::string& manager, std::initializer_list<Case> cases) {
        for (const auto& [returned, expected] : cases)
            EXPECT_EQ(Evaluate(manager, returned), expected) << returned;
    }
};

}  // namespace

TEST_F(ManagerCalls, ScriptsCanQueryTasks) {
    Table("tasks/71", "{id=71, prevId=0, sort=1, value=3, name='a', reward={}, highlight2=1}");
    Add<record::task>({.tmplId = 71, .value = 2});
    SendChanges();
    Expect(
        "task.taskmgr",
        {{"it:checkHighlight()", "false true"},
         {"it.GetTaskValue(AppStatic:getManager('playerdata.playerdatamgr'):GetPlayerDataOne('task'))", "2"},
         {"it:GetChapterTmpl()[2].id", "2"},
         {"it:GetChapterRelationTmpl(10002)", "table 1"},
         {"it:GetChapterRelationTmpl(71)", "nil 0"},
         {"it:GetChapterValue()[1], it:TriggerCondition(0)", "nil nil"},
         {"it.taskTmpls[71].value, it.taskOwnerTmpl[10002].id, it.taskChapter[2].id", "3 10002 2"},
         {"it.chapterRelationTmpl[10002] ~= nil, it.taskCurrent ~= nil, it.taskGotoForResume",
          "true true nil"},
         {"it.quickTaskTmpl.id, it.quickTaskData.value, it.quickTaskComplete", "71 2 false"}});
}

TEST_F(ManagerCalls, ScriptsCanShowPrices) {
    Add<record::item>({.tmplId = 101, .stack = 7});
    SendChanges();
    const script::Value node = engine::New<engine::Node>();
    script::SetGlobal("place", node);
    Expect("cost.costmgr", {{"it.SetCost(place, {type=4, param=101, value=3}, true, true, true) == place, "
                             "place.costTouchNode, place.costCurVal:getString()",
                             "true nil (7)"}});
    script::SetGlobal("place", {});
}

TEST_F(ManagerCalls, ScriptsCanQueryAlliances) {
    Expect(
        "alliance.alliancemanager",
        {{"#it:GetDevoteRewardTmpl(1), it:GetDevoteRewardTmpl(1)[1].rank", "5 21"},
         {"it:GetDevoteRewardTmpl(1, 5)", "table 10"},
         {"it:GetDevoteRewardTmpl(1, 5).dropList[1].amount", "300"},
         {"it:GetDevoteRewardTmpl(1, 0)", "nil"},
         {"it:GetLoanLimit(2)", "0 0"},
         {"it.Authority.Updown, it.CREATE_PRICE, it.DOTCHANGE", "UpDown 100 allianDotChange"},
         {"it.guildAuthorityTmpl[3].amount", "1"},
         {"it:CheckInput('a b', false, true)", "请勿包含特殊符号"},
         {"it:CheckInput('abcd', false, false, 3)", "请勿超过3个字符"},
         {"it:CheckInput('ab', false, false, nil, nil, function(n) if n ~= 3 then return 'not ' .. n end end)",
          "not 2"},
         {"it:CheckInput('abc', false, false, nil, nil, function(n) if n ~= 3 then return 'not ' .. n end end)",
          ""}});
}

TEST_F(ManagerCalls, ScriptsCanQueryActivities) {
    Add<record::player>({.dataId = 7, .level = 12});
    Add<record::recharge>({.actId = 1, .gropId = 620, .rechargeParam = 6, .bitGetReward = 1});
    SendChanges();
    Expect(
        "activity.activitymgr",
        {{"it:GetActivityList()[1].acname, #it:GetActivityList() >= 18", "sign true"},
         {"it.ACTIVITY_NAME[it.ACTIVITY_TYPE.FRISTBLOOD].acname, it.ACTIVITY_NAME[4]", "firstblood nil"},
         {"it:GetActivityPageDef(it.ACTIVITY_NAME[5].index).acname, it:GetActivityPageDef(99)", "aim nil"},
         {"it:GetCurSignTmplAry()", "table 1"},
         {"it.m_tSignRoundAry[2][1].id, it.m_tSignTemplate[31].id", "31 31"},
         {"it:growPanTmpl(2).playerLv == it.growPanTmplAry[2].playerLv, it:growPanTmpl(99)", "true nil"},
         {"it.m_tDailySellTemplate[it.m_tWorldLvNum[1]][1].id", "1"},
         {"it:FormatTime2Time_t('2018-01-25 00:00:00') > 0, it:FormatTime2Time_t('2018/1/25 0:0:0')",
          "true 0"},
         {"it:GetActivityList()[1] == it.ACTIVITY_NAME[1], it.payTmpl", "true nil"},
         {"(function() it.dinnerTimes = 1 local set = it.dinnerTimes it.dinnerTimes = 0 return set end)()",
          "1"},
         {"it:ReturnHasDinnerTime(), it.dinnerTimes, it.activitydinnerTmpl.food(1) > 0", "0 0 true"},

         {"it:GetPaymentTmpl(3).id, it:GetPaymentTmpl(99999)", "3 nil"},
         {"it:GetPaymentTmpl(nil, 1)[1].type, it:GetPaymentTmpl(nil, 4).type, it:GetPaymentTmpl(nil, 5)[1].exTmplId",
          "1 4 1"},
         {"it:GetPaymentCost(it:GetPaymentAry()[1]).symbol", "¥"},
         {"it:GetCurTimePaytimeLimit()", "table table"},
         {"it.paymentLimit[1][2].payTmpl.exTmplId, it.paymentLimit[1].isWeek, it.paymentLimit[2].isWeek",
          "2 0 1"},
         {"it:CheckPaytimeLimitBuyOver()", "false"},

         {"it:GetRechargeList(620)", "table nil"},
         {"it:GetRechargeList(620, 1)", "table 新号累充"},
         {"it:HaveRechargeRewardGet(nil, it:GetRechargeTmpl(620))", "false"}});
    const std::string record =
        "AppStatic:getManager('playerdata.playerdatamgr'):GetPlayerDataOne('recharge')";
    for (const auto& [returned, expected] :
         {std::pair("it:JudgeSingleRewardCanget(" + record + ", it:GetRechargeList(620)[1])", "true true"),
          std::pair("it:JudgeSingleRewardCanget(" + record + ", it:GetRechargeList(620)[2])", "true false"),
          std::pair("it:HaveRechargeRewardGet(" + record + ", {it:GetRechargeList(620)[1]})", "false"),
          std::pair("it:HaveRechargeRewardGet(" + record + ", it:GetRechargeList(620))", "true")})
        EXPECT_EQ(Evaluate("activity.activitymgr", returned), expected) << returned;
}

TEST_F(ManagerCalls, ScriptsCanOpenStories) {
    Table("plots/91", "{plot={{icon=312, side='left', '一'}}, client=1}");
    Expect("plot.plotmgr", {{"it:GetPlotTmpl(91).id, it.openPlotCount, it:TriggerPlot()", "91 0 nil"},
                            {"it:ForceOpenPlot(91):getName(), it.openPlotCount", "plot.uiplot 1"},
                            {"magicnumber.GetNum(1), magicnumber.GetNum(101)", "50 0"}});
    Step(1);
    Tap("plotMask");
    Expect("plot.plotmgr", {{"it.openPlotCount", "0"}});
    EXPECT_TRUE(Shows("plot.uiplot")) << "the story is still visible while it fades out";
}

TEST_F(ManagerCalls, EachSpeakerHasTheirOwnPortrait) {
    Table("plots/91", "{plot={{icon=211, side='left', '一'}, {icon=212, side='right', '二'}}, client=1}");
    Evaluate("plot.plotmgr", "it:ForceOpenPlot(91)");
    engine::Node& stand = *Find("plotIcon").Children().back();
    ASSERT_TRUE(RunUntil([&] { return !stand.Children().empty(); }));
    const std::weak_ptr<engine::Node> first = stand.Children().front();
    Step(1);
    Tap("plotMask");
    ASSERT_TRUE(RunUntil([&] { return Text("plotDlg") == "二"; }));
    EXPECT_TRUE(first.expired() || !first.lock()->Parent());
    EXPECT_TRUE(RunUntil([&] { return !stand.Children().empty(); }));
}

TEST_F(ManagerCalls, ScriptsCanPauseGuides) {
    const std::string step =
        "{acPot={x=0.5,y=0.5}, rect={x=0,y=0,width=90,height=60}, touchArea={x=0,y=0,width=90,height=60}}";
    Table("guides/71", "{['base.view.uialert']=" + step + "}");
    Table("tasks/71", "{id=71, prevId=0, sort=1, value=3, guide=71, name='a', reward={}}");
    Open("base.view.uialert", "一");
    Step(0.4);
    Evaluate(
        "guide.guidemgr",
        "it:PauseTrigger(true, 'a'), it:PauseTrigger(true, nil, AppStatic.component.viewUtil.FindSceneView('base.view.uialert'))");
    Add<record::task>({.tmplId = 71, .value = 2});
    SendChanges();
    Evaluate("guide.guidemgr", "it:PauseTrigger(false, 'a')");
    Step(0.1);
    EXPECT_FALSE(Guided());
    Expect(
        "guide.guidemgr",
        {{"it:_triggerGuideInfo().name, it:_triggerGuideInfo().info == it:GetGuideTmpl(71)['base.view.uialert']",
          "base.view.uialert true"},
         {"it:_triggerGuideInfoByTmpl({}), it:_openGuide(nil)", "nil nil"},
         {"it:_checkGuideInfoMatch({a = 1}, {a = 1}), it:_checkGuideInfoMatch({a = 1}, {a = 2})",
          "true false"},
         {"it.FuncDef_Arena, it.FuncChangeTag, it:_onFuncOpenChange()", "15 openfuncEx nil"}});
    Evaluate("guide.guidemgr", "it:PauseTrigger(false, 'base.view.uialert')");
    Step(0.1);
    EXPECT_TRUE(Guided());
}
