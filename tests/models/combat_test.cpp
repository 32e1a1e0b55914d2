#include "app/models/combat/combatlogs.h"
#include "app/models/combat/combatmanager.h"
#include "message/battles.h"
#include "message/fights.h"
#include "record/army.h"
#include "rules/army/combatteammgr.h"
#include "rules/social/mailexparam.h"
#include "support/playerworld.h"

namespace {

struct CombatTest : PlayerWorld {
    // Returns a team of a battle record as the server sends it, with ids instead of templates.
    static std::string Team(int soldier, int count) {
        return base::Format(
            "{heroInfo={template=111, star=0, level=5, attributes={attack=10, defence=10, magic=5}}, "
            "soldiers={{count=%d, sort=1, initpos=1, info={template=%d, level=5, star=1, skills={{template=%d, level=1}}, attributes="
            "{attack=120, defence=120, hp=900, speed=5, dmgMin=80, dmgMax=95}}}}}",
            count, soldier, (soldier + 1000) * 10);
    }
    static script::Table Camera() {
        script::Table camera =
            ReadMailExParam("{fieldId=1, source=1, maxTime=180, seed=77, atkTeam={" + Team(1101, 300) + "}}");
        return ReadMailExParam("{defTeam={" + Team(1201, 100) + "}, result=1, exp={12}}", camera);
    }
};

}  // namespace

TEST_F(CombatTest, BattleRecordsAreMergedWithoutRunningCode) {
    script::Table record = ReadMailExParam("{a=1, list={10, 20, key={x=1}}}");
    record = ReadMailExParam("{b=2, list={[2]=21, key={y=2}}}", record);
    EXPECT_EQ(record.Number("a") + record.Number("b"), 3);
    EXPECT_EQ(record.Sub("list").Numbers(), (std::vector<double>{10, 21}));
    EXPECT_EQ(record.Sub("list").Sub("key").Number("x"), 1);
    EXPECT_EQ(ReadMailExParam("{a=os.exit()}", record).Number("a"), 1);
    EXPECT_FALSE(ReadMailExParam(""));
}

TEST_F(CombatTest, ReplaysOfARecordAreIdentical) {
    const script::Table camera = Camera();
    std::vector<std::string> logs[2];
    for (auto& log : logs) {
        const FieldPtr field = Battles().NewField(Battles().ReadCamera(camera));
        field->ResetLog(true);
        field->PrepareCombat();
        field->StartCombat(false);
        EXPECT_EQ(field->m_nResult, battle::RESULT::WIN);
        EXPECT_EQ(field->m_tReward.Sub("exp").Number(1), 12);
        log = field->GetLog()->m_gatherInfo;
    }
    EXPECT_EQ(logs[0], logs[1]);
    // The replays haven't changed the battle's record.
    EXPECT_EQ(camera.Sub("atkTeam").Sub(1).Sub("heroInfo").Int("template"), 111);
    EXPECT_TRUE(CheckCombatLogs(logs[0], logs[1], [](const std::string&) {}));
}

TEST_F(CombatTest, ReplaysWithUnknownUnitsArentShown) {
    const auto replay = [](const std::string& attacker) {
        script::Table camera = Camera();
        camera.Set("atkTeam", ReadMailExParam("{" + attacker + "}"));
        return Combats().BuildReplay(camera);
    };
    std::string unknownHero = Team(1101, 300);
    unknownHero.replace(unknownHero.find("=111"), 4, "=99999");
    EXPECT_TRUE(replay(Team(1101, 300)));
    EXPECT_FALSE(replay(Team(99999, 300)));
    EXPECT_FALSE(replay(unknownHero));
}

TEST_F(CombatTest, TheServersResultOfARoundIsStored) {
    Combats();
    MsgDelegate.AddDefaultHandler();
    const push::Combat_RoundEnd message{
        .round = 1,
        .part = 2,
        .isAttackerOut = false,
        .attackers = {{.tmplId = 1101, .amount = 80}, {.tmplId = 1102, .amount = 5}},
        .isDefenderOut = true,
        .defenders = {{.tmplId = 1201, .amount = 0}},
        .lines = {"random 5:10000"}};
    NetWork::getInstance()->Deliver(message);  // ignored without a battle

    Combats().field = Combats().BuildFieldFromCamera(Camera());
    NetWork::getInstance()->Deliver(message);
    const script::Table round = Combats().field->svrRoundRes.Sub("1_2");
    EXPECT_EQ(round.Sub("atk").Sub("soldiers").Number(1102), 5);
    EXPECT_TRUE(round.Sub("def").IsTrue("isOut"));
    EXPECT_EQ(round.Sub("logs").Text(1), "random 5:10000");
    Combats().field = nullptr;
}

TEST_F(CombatTest, AShownBattleAdvancesByItself) {
    const FieldPtr field = Combats().BuildFieldFromCamera(Camera());
    field->PrepareCombat();
    field->StartCombat(false);
    for (int i = 0; i < 60; ++i) engine::TheEngine().Step(0.05);
    EXPECT_TRUE(field->IsFighting());
    field->Pause();
    const double time = field->m_nCombatTime;
    engine::TheEngine().Step(0.5);
    EXPECT_EQ(field->m_nCombatTime, time);
}

TEST_F(CombatTest, OnlyThreeLogDifferencesAreReported) {
    LogLines server, client;
    for (int i = 1; i <= 102; ++i) (i <= 100 ? server : client).push_back(std::to_string(i));
    client.insert(client.begin(), server.begin(), server.end());
    std::vector<std::string> lines;
    auto output = [&](const std::string& line) { lines.push_back(line); };
    EXPECT_FALSE(CheckCombatLogs(server, client, output));
    EXPECT_EQ(lines.front(), "combat diff log 101 svr/clt : nil/101");
    EXPECT_EQ(lines.at(1), "combat diff log 101 round 61 svr/clt : 61/61");

    lines.clear();
    server = client;
    for (size_t i : {10, 20, 30, 40, 50}) server[i] += "?";
    EXPECT_FALSE(CheckCombatLogs(server, client, output));
    EXPECT_EQ(std::count_if(lines.begin(), lines.end(),
                            [](const std::string& line) { return line.find("round") == line.npos; }),
              3);
}

TEST_F(CombatTest, FightsToWatchAreKeptUntilTheCitysNextBattle) {
    auto push = [](int64_t battle, int64_t atk, const char* text) {
        NetWork::getInstance()->Deliver(push::War_PushWatchCombat{.battleId = battle,
                                                                  .cityId = 5,
                                                                  .attackerId = atk,
                                                                  .defenderId = 9,
                                                                  .startTime = 1000,
                                                                  .record = {text, "{seed=3}"}});
    };
    Combats();
    MsgDelegate.AddDefaultHandler();
    push(1, 7, "{fieldId=1}");
    push(1, 8, "{fieldId=2}");
    const script::Table camera = Combats().PopWatchCombat(5, 7, 9);
    EXPECT_EQ(camera.Int("fieldId") + camera.Int("seed") + camera.Int("startTime"), 1004);
    EXPECT_FALSE(Combats().PopWatchCombat(5, 7, 9));
    push(2, 7, "{fieldId=4}");  // another battle removes the older records
    EXPECT_FALSE(Combats().PopWatchCombat(5, 8, 9));
    EXPECT_EQ(Combats().PopWatchCombat(5, 7, 9).Int("fieldId"), 4);
}

TEST_F(CombatTest, ATeamsInfoContainsItsSoldiersAndSkills) {
    Add<record::soldier>({.tmplId = 1101, .level = 10, .star = 2});
    const int64_t hero = Add<record::hero>({.tmplId = 311, .level = 20, .star = 1}).id();
    Add<record::heroskill>({.heroId = hero, .pos = 1, .tmplId = 63301, .level = 4});
    const int64_t team = Add<record::team>({.pos = 1, .heroId = hero}).id();
    Add<record::teamsoldier>({.teamId = team, .pos = 2, .tmplId = 1101, .level = 10, .amount = 90});
    Add<record::teamsoldier>({.teamId = team, .pos = 1, .tmplId = 1102, .level = 10, .amount = 0});
    SendChanges();
    const script::Table info = CombatTeams().GetTeamInfoByData(team);
    EXPECT_EQ(info.Sub("soldiers").Length(), 1);
    EXPECT_EQ(CombatTeams().GetTeamInfoByData(team, true).Sub("soldiers").Length(), 2);
    EXPECT_GT(info.Number("fightPower"), 0);
    const script::Table skills = info.Sub("heroInfo").Sub("skills");
    bool learned = false;
    for (int i = 1; i <= skills.Length(); ++i)
        learned = learned ||
                  (skills.Sub(i).Sub("template").Int("id") == 63301 && skills.Sub(i).Number("level") >= 4);
    EXPECT_TRUE(learned);
    EXPECT_FALSE(CombatTeams().GetTeamInfoByData(999));
}
