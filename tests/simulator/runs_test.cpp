// Runs many fights at once, on a work folder with a few of the game's templates.
#include "app/models/editor/simulator/skilltests.h"
#include "app/models/editor/simulator/testteams.h"
#include "app/models/editor/soldiereditor.h"
#include "script/steplimit.h"
#include "simulator/simulatorgame.h"

struct SimulatorRuns : SimulatorGame {
    void Take(const std::string& kind, const std::vector<int>& ids) {
        for (int id : ids) {
            std::string name = "config/" + kind + "/" + std::to_string(id) + ".lua";
            base::Files::WritePath(TheEditor().m_sWorkPath + "res/" + name,
                                   base::TheFiles().Read(name).value());
        }
    }
    int PrintedTimes(const std::string& part) const {
        return static_cast<int>(std::count_if(printed.begin(), printed.end(), [&](const std::string& line) {
            return line.find(part) != std::string::npos;
        }));
    }
    void TakeTeams() {
        Take("heros", {111, 514});
        Take("soldiers", {1101, 1202, 1302});
        Take("skills", {63101, 63201, 65101, 65201});
    }
};

TEST_F(SimulatorRuns, TalliesTheResultsOfSeveralFights) {
    OpenPage();
    Type("m_sAmount", "3");
    Tap("testMultCbt");
    ASSERT_TRUE(RunUntil([&] { return Printed("mult combat result"); }));
    EXPECT_EQ(PrintedTimes("use time"), 3);
}

TEST_F(SimulatorRuns, SurvivorsFightUntilTheyLose) {
    base::Files::WritePath(TheEditor().m_sWorkPath + "res/config/combatteam/5.lua",
                           "{hero={tmplId=111,level=10,star=1,soldiers=100,skills={}},weapons={},"
                           "soldiers={{tmplId=1202,count=900,level=30,star=3,initpos=1}}}");
    base::Files::WritePath(TheEditor().m_sWorkPath + "res/config/combatteam/6.lua",
                           "{hero={tmplId=514,level=40,star=3,soldiers=600,skills={}},weapons={},"
                           "soldiers={{tmplId=1202,count=900,level=30,star=3,initpos=1},"
                           "{tmplId=1202,count=400,level=30,star=3,initpos=2}}}");
    OpenPage();
    Type("m_sAtkArmy", "6");
    Type("m_sDefArmy", "5");
    Tap("TeamWinAmt");
    ASSERT_TRUE(RunUntil([&] { return Printed("win amount"); }, 30));
    int fights = PrintedTimes("m_nResult =");
    // Of two stacks of the same type, the second keeps its soldiers, whatever the first loses.
    EXPECT_TRUE(Printed("set tSoldier tmplId1202 count  =400"));
    EXPECT_FALSE(Printed("set tSoldier tmplId1202 count  =900"));
    EXPECT_GT(fights, 1);
    EXPECT_TRUE(Printed(base::Format("win amount %d", fights - 1)));
}

TEST_F(SimulatorRuns, EachSkillShowsItsDamage) {
    TakeTeams();
    Take("soldiers", {1201});
    OpenPage();
    auto file = [](const char* name) {
        return base::Files::ReadPath(base::TheFiles().WritablePath() + name);
    };
    for (const char* name : {soldierTestFile, heroTestFile})
        base::Files::RemovePath(base::TheFiles().WritablePath() + name);
    Tap("testCbtSoldier");
    Tap("testCbtHero");
    ASSERT_TRUE(RunUntil([&] { return file(heroTestFile) && file(soldierTestFile); }, 60));
    EXPECT_NE(file(heroTestFile)->find("<key>514_63101</key>"), std::string::npos);
    EXPECT_NE(file(soldierTestFile)->find("<key>1201_22011</key>"), std::string::npos);
    EXPECT_NE(file(soldierTestFile)->find("::base damage="), std::string::npos);
    EXPECT_FALSE(Simulator().m_tField->editerTestCombat);
}

TEST_F(SimulatorRuns, TestTeamsIncludeTheFirstAndTheLastTemplates) {
    TakeTeams();
    TestTeams teams;
    EXPECT_EQ(teams.Count(), 30);
    script::Table first = teams.buildCombatTeam(1), last = teams.buildCombatTeam(30);
    EXPECT_EQ(first.Sub("heroInfo").Sub("template").Int("tmplid"), 111);
    EXPECT_EQ(first.Sub("heroInfo").Int("level"), 1);
    EXPECT_EQ(last.Sub("heroInfo").Sub("template").Int("tmplid"), 514);
    EXPECT_EQ(last.Sub("heroInfo").Int("level"), 81);
    EXPECT_EQ(last.Sub("soldiers").Length(), 3);
    EXPECT_EQ(last.Sub("soldiers").Sub(1).Sub("info").Int("star"), 4);
}

TEST_F(SimulatorRuns, EveryPairFightsBeginningWithTheChosenNumber) {
    TakeTeams();
    OpenPage();
    Type("m_sAutoTestSkip", "430");
    Type("m_sAutoTestSeed", "77");
    Tap("CombatAutoTest");
    ASSERT_TRUE(RunUntil([&] { return Text("status").starts_with("all combat 435"); }, 60)) << Text("status");
    EXPECT_EQ(PrintedTimes("combat field total use"), 5);
}

TEST_F(SimulatorRuns, ARunContinuesWithoutItsPageAndPausesDuringAShownFight) {
    TakeTeams();
    OpenPage();
    Type("m_sAmount", "40");
    Tap("testMultCbt");
    Tap("map edit");
    ASSERT_TRUE(RunUntil([&] { return Printed("mult combat result"); }, 60));
    Tap("simulator");

    Type("m_sAutoTestSkip", "200");
    for (const char* button : {"CombatAutoTest", "start"})  // both in one frame, in which many fights run
        dynamic_cast<engine::Widget&>(Find(button)).Click();
    ASSERT_TRUE(RunUntil([&] { return Shows("btnGiveup"); }));
    EXPECT_EQ(Combats().field->m_tAtkArmy->m_tTeamList[0]->info->soldiers.size(), 5u);
    const int fights = PrintedTimes("combat field total use");
    ASSERT_LT(fights, 435 - 200) << "the run isn't over yet";
    Step(0.5);
    EXPECT_EQ(PrintedTimes("combat field total use"), fights);
    Tap("btnGiveup");
    ASSERT_TRUE(RunUntil([&] { return Shows("status") && Text("status").starts_with("all combat 435"); }, 60))
        << Text("status");
}

TEST_F(SimulatorRuns, ARunCanBeStopped) {
    OpenPage();
    const std::string before = Text("status");
    Tap("stop");
    EXPECT_EQ(Text("status"), before) << "a stopped run doesn't continue";
    Type("m_sAmount", "1000000");
    Tap("testMultCbt");
    Step(0.05);
    Tap("stop");
    EXPECT_TRUE(Text("status").ends_with("stopped")) << Text("status");
    TakeScreenshot("stopped");
    Step(0.05);
    const int fights = PrintedTimes("use time");
    EXPECT_GT(fights, 1);
    Step(0.5);
    EXPECT_EQ(PrintedTimes("use time"), fights);
    Type("m_sAmount", "2");
    Tap("testMultCbt");
    EXPECT_TRUE(RunUntil([&] { return Printed("mult combat result"); }));
}

// An endless formula would freeze the editor, and all unsaved pages would be lost.
TEST_F(SimulatorRuns, AnEndlessFormulaEndsOnlyItsFight) {
    const auto take = [](const std::string& from, const std::string& to,
                         const std::vector<std::pair<std::string, std::string>>& changes) {
        std::string text = base::TheFiles().Read("config/" + from + ".lua").value();
        for (const auto& [old, other] : changes) text.replace(text.find(old), old.size(), other);
        base::Files::WritePath(TheEditor().m_sWorkPath + "res/config/" + to + ".lua", text);
    };
    take("buff/effects/210100", "buff/effects/990100",
         {{"210100", "990100"}, {"return 10000", "while true do end return 1"}});
    take("skills/21010", "skills/99010", {{"=21010", "=99010"}, {"210100", "990100"}});
    take("soldiers/1101", "soldiers/1999", {{"skId=21010", "skId=99010"}, {"tmplid=1101", "tmplid=1999"}});
    take("combatteam/1", "combatteam/5", {{"tmplId=1101", "tmplId=1999"}});
    base::TheFiles().ForgetFoundPaths();
    script::LimitSteps(10'000'000);
    OpenPage();
    Type("m_sAtkArmy", "5");
    Tap("testMultCbt");
    const std::vector<std::string> errors = TakeErrors();
    ASSERT_EQ(errors.size(), 1u);
    EXPECT_NE(errors.front().find("runs too long"), std::string::npos) << errors.front();
    Type("m_sAtkArmy", "1");
    Tap("testMultCbt");
    EXPECT_TRUE(RunUntil([&] { return Printed("mult combat result"); }));
    script::LimitSteps(0);
}

TEST_F(SimulatorRuns, ANewSoldierFightsUnderEveryTalent) {
    Take("heros", {514, 611});
    TemplateList& soldiers = ClearList(GetManager<SoldierEditor>().list);
    soldiers.Add().Set("skills", script::Table::List({21010}));
    for (const auto& [name, text] : soldiers.Tables())
        base::Files::WritePath(TheEditor().m_sWorkPath + "res/config/soldiers/" + name, text);
    OpenPage();
    Tap("CombatAutoTest");
    ASSERT_TRUE(RunUntil([&] { return Text("status").starts_with("all combat"); }, 60)) << Text("status");
}

TEST_F(SimulatorRuns, AFailedPairIsShownWithItsNumberAndSeed) {
    Take("heros", {111, 514});
    OpenPage();
    Type("m_sAutoTestSkip", "3");
    Type("m_sAutoTestSeed", "77");
    Tap("CombatAutoTest");
    EXPECT_EQ(Text("status"), "combat index 3 find error seed 77");
    EXPECT_TRUE(Printed("combat.ERROR: the work folder has no soldier templates"));
}

TEST_F(SimulatorRuns, MissingPicturesAreListed) {
    OpenPage();
    Tap("CheckCombatRes");
    ASSERT_TRUE(RunUntil([&] { return Text("status") == "check res succ!!!"; }));
    base::Files::WritePath(TheEditor().m_sWorkPath + "res/config/soldiers/7.lua",
                           "{tmplid=7,resid=7,skills={[-1]={skId=20030}}}");
    Take("soldiers", {1101});
    Tap("CheckCombatRes");
    ASSERT_TRUE(RunUntil([&] { return Text("status").starts_with("check res find error!!!\nthere is no"); }));
    TakeScreenshot("missing");
    for (const char* name :
         {"skeleton/soldier/7/skeleton.json", "icon/head/7.png", "font/combat_norm_heal.fnt"})
        base::Files::WritePath(TheEditor().m_sWorkPath + "res/" + name, "damaged");
    base::TheFiles().ForgetFoundPaths();
    Tap("CheckCombatRes");
    ASSERT_TRUE(RunUntil([&] { return Text("status").starts_with("check res find error!!!"); }));
    EXPECT_NE(Text("status").find("skeleton/soldier/7"), std::string::npos) << Text("status");
    EXPECT_NE(Text("status").find("icon/head/7"), std::string::npos) << Text("status");
    EXPECT_NE(Text("status").find("there is no font/combat_norm_heal.png"), std::string::npos)
        << Text("status");
}
