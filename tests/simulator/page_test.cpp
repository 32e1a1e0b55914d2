#include "simulator/simulatorgame.h"

struct SimulatorPage : SimulatorGame {};

TEST_F(SimulatorPage, ShowsAFightAndReturns) {
    OpenPage();
    TakeScreenshot("simulator");
    Type("m_sAtkArmy", "1,11001");
    Tap("start");
    ASSERT_TRUE(RunUntil([&] { return Shows("btnGiveup"); }));
    ASSERT_EQ(Combats().field->m_tAtkArmy->totalCount(), 2);
    EXPECT_EQ(Combats().field->m_tAtkArmy->m_tTeamList[1]->info->heroInfo->tmplid, 212);
    ASSERT_TRUE(RunUntil([&] { return Combats().field->IsFighting(); }));
    TakeScreenshot("shown");
    // Fights in the simulator last longer than those of the game, so the damage bonus reaches its highest
    // level.
    battle::BuffOwner& hero = *Combats().field->GetTeamHero(false);
    hero.CreateBuff(hero, battle::TIMEOUT_BUFF::EFFECT_BUFF, 5);
    Step(2);
    EXPECT_TRUE(Shows("x8") && !Shows("x2"));
    Tap("btnGiveup");
    ASSERT_TRUE(RunUntil([&] { return Shows("editor.pagetab"); }));
    EXPECT_EQ(Text("m_sAtkArmy"), "1,11001");
}

TEST_F(SimulatorPage, TheSameSeedGivesTheSameFight) {
    OpenPage();
    script::SetGlobal("page", script::Value(Find("editor.simulator.simulatorview").shared_from_this()));
    EXPECT_TRUE(script::Evaluate("page:CheckRepeat({{tmplId=1},{tmplId=2},{tmplId=1}})", "entries").IsTrue());
    EXPECT_FALSE(script::Evaluate("page:CheckRepeat({{tmplId=1},{tmplId=2}})", "entries").IsTrue());
    script::SetGlobal("page", {});
    Tap("test");
    EXPECT_TRUE(Printed("combat field total use "));
    const auto memory = std::ranges::find_if(
        printed, [](const std::string& line) { return line.find("useMem ") != std::string::npos; });
    ASSERT_NE(memory, printed.end());
    EXPECT_GT(std::stod(memory->substr(memory->find("useMem ") + 7)), 1000)
        << "a fight allocates some MB and releases nearly all of them";
    EXPECT_TRUE(Printed(" no diff"));
}

TEST_F(SimulatorPage, ReplaysTheSampleRecord) {
    script::Table record = Simulator().GetCameraInfo();
    for (const char* side : {"atkTeam", "defTeam"}) {
        script::Table team = record.Sub(side).Sub(1);
        EXPECT_EQ(team.Sub("soldiers").Length(), 6);
        EXPECT_EQ(team.Sub("weapons").Length(), 1);
        EXPECT_TRUE(team.Has("heroInfo"));
    }
    const FieldPtr fought = Battles().NewField(Battles().ReadCamera(record));
    fought->FightToTheEnd();
    EXPECT_EQ(static_cast<int64_t>(fought->m_nResult), record.Int("result"));
    OpenPage();
    Tap("playcamare");
    ASSERT_TRUE(RunUntil([&] { return Combats().field && Shows("btnGiveup"); }));
    EXPECT_TRUE(Combats().field->isCamera);
    Step(3);
    TakeScreenshot("replay");
}

TEST_F(SimulatorPage, AnInvalidFightStaysOnThePage) {
    OpenPage();
    Type("m_nMapID", "77777");
    Tap("start");
    EXPECT_TRUE(Printed("combat field not valid!!!!!!!!!"));
    Type("m_nMapID", "1001");
    for (const char* army : {"9999999", "x", "1,,1", ""}) {
        Type("m_sDefArmy", army);
        Tap("start");
        EXPECT_EQ(TakeErrors().size(), 1u) << army;
        EXPECT_TRUE(Shows("editor.pagetab"));
    }
    Type("m_sDefArmy", "1");
    // A replay on a battleground that only newer versions of the game have.
    Simulator().settings.Set("m_sMailCamera", Simulator().settings.Text("m_sMailCamera") + "{fieldId=77777}");
    Tap("playcamare");
    EXPECT_TRUE(Shows("editor.pagetab"));
    Type("m_sMailCamera", "");
    Tap("playcamare");
    EXPECT_EQ(TakeErrors().size(), 1u);
    EXPECT_TRUE(Shows("editor.pagetab"));
}

TEST_F(SimulatorPage, ReadsARecordFromItsPieces) {
    struct Case {
        const char *text, *sum;
    };
    for (const Case& record : {Case{"{a={b=1}}{a={c=2},d=3}", "{a={b=1,c=2},d=3}"},
                               {"{d=3}${d=4}", "{d=4}"},
                               {"{d=3}$no table$os.exit()", "{d=3}"},
                               {"", "{}"}}) {
        Simulator().settings.Set("m_sMailCamera", record.text);
        EXPECT_EQ(Serialize.serialize(Simulator().GetCameraInfo()),
                  Serialize.serialize(script::ReadLiteral(record.sum)))
            << record.text;
    }
}
