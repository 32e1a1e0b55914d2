// Fights that the server sets up, from the announcement to the rewards.
#include "app/models/combat/combatmanager.h"
#include "app/models/screens.h"
#include "base/scheduler.h"
#include "config/city.h"
#include "devserver/features/citybattle.h"
#include "devserver/features/fights.h"
#include "devserver/features/reports.h"
#include "engine/engine.h"
#include "engine/scene.h"
#include "message/fights.h"
#include "native/tags/army.h"
#include "record/army.h"
#include "record/city.h"
#include "record/player.h"
#include "row/battles.h"
#include "row/own.h"
#include "rules/army/combatteammgr.h"
#include "rules/army/losses.h"
#include "rules/economy/currencytypes.h"
#include "rules/records/notifydispatch.h"
#include "rules/social/mailexparam.h"
#include "tests/devserver/clientservertest.h"

namespace {

struct CombatOnline : ClientServerTest {
    CombatManager& combats = Combats();
    std::vector<std::string> opened;
    ScreenHooks::Arguments arguments;

    void SetUp() override {
        ClientServerTest::SetUp();
        base::SetErrorHook([this](const std::string& text, base::Harm) { errors.push_back(text); });
        engine::TheEngine().RunScene(engine::New<engine::Scene>("test"));
        Screens().addToScene = [this](const std::string& view, const ScreenHooks::Arguments& args, int) {
            opened.push_back(view);
            arguments = args;
            return script::Value();
        };
        Screens().enterScene = [this](const std::string& view, const ScreenHooks::Arguments&) {
            opened.push_back(view);
        };
    }
    void TearDown() override {
        Screens() = {};
        base::SetErrorHook(nullptr);
        combats.field = combats.waitStartField = nullptr;
        ClientServerTest::TearDown();
    }
    void Announce(const dev::Fight& fight) {
        combats.field = nullptr;
        dev::StartFight(*server.FirstLord(), fight);
        ASSERT_TRUE(RunUntil([&] { return combats.field != nullptr; }));
    }
    bool Attack(const std::vector<int64_t>& teams) {
        TeamInfoList infos;
        for (int64_t team : teams) infos.push_back(CombatTeams().GetTeamInfoByData(team));
        std::optional<bool> answer;
        combats.CombatSetAtkArmy(infos, [&](bool ok) { answer = ok; });
        return RunUntil([&] { return answer.has_value(); }) && *answer;
    }
    static int64_t Soldiers(int64_t team) {
        int64_t count = 0;
        for (const auto& slot : AllRecords<record::teamsoldier>({.teamId = team})) count += slot->amount();
        return count;
    }
    // Fights all rounds, and compares each with the server's run.
    void FightOn() {
        battle::CombatField& field = *combats.field;
        while (!field.m_bBattleEnd) {
            field.PrepareCombat();
            const int rounds = server.requests[MSG_TAG::Combat_RoundStart];
            field.StartCombat(true);
            field.Update(3600);
            EXPECT_TRUE(RunUntil([&] { return server.requests[MSG_TAG::Combat_RoundStart] > rounds; }));
            if (honest) EXPECT_EQ(Run().Lines(), field.GetLog()->m_gatherInfo);
        }
    }
    dev::OpenFight& Run() { return *server.FirstLord()->fight; }
    void End() {
        bool rewarded = false;
        combats.BattleEnd([&] { rewarded = true; });
        ASSERT_TRUE(RunUntil([&] { return rewarded; }));
    }
    double Alive() const {
        double count = 0;
        for (const battle::SoldierPtr& soldier : combats.field->m_tAtkArmy->m_tTeamList[0]->m_tSoldiers)
            count += soldier->count;
        return count;
    }
    // Returns the permanent losses that the result screen shows.
    int64_t ShownLosses(int team) {
        const battle::CombatField& field = *combats.field;
        double gone = 0;
        for (const auto& [soldier, lost] :
             LossesOf(*field.m_tAtkArmy->m_tTeamList[static_cast<size_t>(team - 1)]))
            gone += lost - RecoveredSoldierCount(lost, City().GetChurchProtectSource(field.m_source, true),
                                                 field.m_protect);
        return static_cast<int64_t>(gone);
    }
    bool honest = true;  // whether the client's rounds must equal the server's run
    std::vector<std::string> errors;
};

const dev::Fight lair{.source = 4,
                      .teams = {9004},
                      .seed = 20240607,
                      .action = 10,
                      .heroExp = 100,
                      .playerExp = 8,
                      .won = [](dev::Lord&) { return DropList{{DROP_TYPE::Currency, 2, 700}}; }};

}  // namespace

TEST_F(CombatOnline, AFightRunsFromThePreparationToTheRewards) {
    world().Add<record::homebuilding>(
        {.tmplId = City().BuildingOfFunc(CityMgr::BuildingFunc_Church).id(), .level = 5});
    Announce(lair);
    EXPECT_EQ(opened.back(), "combat.uisingleprepare");
    EXPECT_EQ(arguments.at(0).AsTable().Length(), 1);
    EXPECT_EQ(arguments.at(1).AsTable().Sub(1).Int("amount"), 10);
    EXPECT_TRUE(combats.field->CheckValid() == false && combats.field->m_tDefArmy);
    EXPECT_EQ(combats.field->m_source, 4);

    const int64_t points = Balance(8), coins = Balance(2), before = Soldiers(1),
                  exp = OneRecord<record::player>()->exp();
    ASSERT_TRUE(Attack({1, 2}));
    EXPECT_EQ(Balance(8), points - 10);
    FightOn();
    EXPECT_EQ(combats.field->m_nResult, battle::RESULT::WIN);
    End();
    EXPECT_EQ(Balance(2), coins + 700);
    EXPECT_EQ(OneRecord<record::player>()->exp(), exp + 8);
    const script::Table reward = combats.field->m_tReward;
    EXPECT_EQ(reward.Sub("drops").Sub(1).Number("amount"), 700);
    const auto learned = static_cast<double>(City().WithHeroExpBonus(100));
    EXPECT_EQ(reward.Sub("exp").Numbers(), (std::vector<double>{learned, 0}));  // only the first team fought
    EXPECT_GT(ShownLosses(1), 0);
    // The church saves some of the fallen soldiers.
    EXPECT_LT(ShownLosses(1), combats.field->m_tAtkArmy->m_tTeamList[0]->InitialSoldierCount() - Alive());
    EXPECT_EQ(Soldiers(1), before - ShownLosses(1));
    End();  // reported again: no further reward
    EXPECT_EQ(reward.Sub("drops").Sub(1).Number("amount"), 700);
    EXPECT_EQ(Balance(2), coins + 700);

    FieldPtr closed;
    combats.callback = [&](const FieldPtr& field) { closed = field; };
    combats.CombatResult(combats.field);
    EXPECT_TRUE(closed);
    EXPECT_FALSE(combats.field || combats.callback);
    EXPECT_EQ(errors, std::vector<std::string>());
}

// The result of the server's own run counts, whatever the client reports.
TEST_F(CombatOnline, TheServersResultOverridesTheClients) {
    Announce(lair);
    ASSERT_TRUE(Attack({1}));
    const int64_t coins = Balance(2);
    honest = false;
    const script::Table few = CombatTeams().GetTeamInfoByData(1);
    for (const auto& [place, stack] : few.Sub("soldiers").Entries()) stack.AsTable().Set("count", 1);
    combats.field->SetAtkArmy(Battles().Read({few}));
    FightOn();
    End();
    EXPECT_EQ(Balance(2), coins + 700);
    ASSERT_GE(errors.size(), 3u);
    EXPECT_TRUE(errors[0].starts_with("round 1 of player")) << errors[0];
    EXPECT_TRUE(errors[1].find("the result is 1, but the client reported 2") != std::string::npos)
        << errors[1];
    EXPECT_TRUE(errors.back().starts_with("find combat diff log")) << errors.back();
}

TEST_F(CombatOnline, FightsCanBeRepeatedOrGivenUp) {
    Announce(lair);
    ASSERT_TRUE(Attack({1}));
    const int64_t before = Soldiers(1), points = Balance(8), coins = Balance(2);
    FightOn();
    combats.field->ReStart();
    combats.BattleEnd({});  // a restart: another seed, and no losses yet
    NetWork::getInstance()->Deliver(
        push::Combat_End{.playerExp = 0, .heroExp = {}, .protect = 0, .prizes = {}});
    EXPECT_TRUE(combats.field->m_tReward["protect"].IsNil())
        << "the reply to a restart doesn't end the fight";
    FightOn();
    combats.field->BattleEnd(true);
    End();
    EXPECT_EQ(Balance(8), points);
    EXPECT_EQ(Balance(2), coins);
    EXPECT_GT(ShownLosses(1), 0);
    EXPECT_EQ(Soldiers(1), before - ShownLosses(1));
    EXPECT_EQ(errors, std::vector<std::string>());
}

TEST_F(CombatOnline, AnAbsentPlayerGetsTheRewardsLater) {
    Announce(lair);
    ASSERT_TRUE(Attack({1}));
    FightOn();
    dev::Lord& lord = *server.FirstLord();
    const int64_t coins = lord.FindOrThrow<record::player>().coin();
    server.DropConnections();
    ASSERT_TRUE(RunUntil([&] { return !lord.IsOnline(); }));
    for (int minute = 0; minute < 12; ++minute) {
        EXPECT_EQ(lord.FindOrThrow<record::player>().coin(), coins + (minute > 10 ? 700 : 0)) << minute;
        server.realm.timeOffset += 60;
        base::TheScheduler().Advance(60);
    }
    const auto value = static_cast<int64_t>(combats.field->GetCombatStatus().checkTag);
    EXPECT_EQ(server.SendRequest(lord, request::Combat_End{.checkValue = value, .result = 1, .teams = {}}),
              "");
    EXPECT_EQ(lord.FindOrThrow<record::player>().coin(), coins + 700);
}

TEST_F(CombatOnline, AVictorySurvivesALostConnection) {
    Announce(lair);
    ASSERT_TRUE(Attack({1}));
    const int64_t coins = Balance(2);
    FightOn();
    server.DropConnections();
    ASSERT_TRUE(RunUntil([&] { return !server.FirstLord(); }));
    NetWork::getInstance()->Connect("127.0.0.1", server.Port());
    ASSERT_TRUE(RunUntil([&] { return server.FirstLord() && Balance(2) == coins + 700; }));
    End();  // the client reports the end again and gets the same reply
    EXPECT_EQ(combats.field->m_tReward.Sub("drops").Sub(1).Number("amount"), 700);
    EXPECT_EQ(Balance(2), coins + 700);
}

TEST_F(CombatOnline, AVictorySurvivesARestartOfTheServer) {
    Announce(lair);
    ASSERT_TRUE(Attack({1}));
    const int64_t coins = Balance(2);
    FightOn();
    dev::Lord& lord = *server.FirstLord();
    server.DropConnections();
    ASSERT_TRUE(RunUntil([&] { return !lord.IsOnline(); }));
    dev::SettleFights(server.realm);
    lord.fight = nullptr;
    bool isTold = false;
    NetWork::getInstance()->RegService(MSG_TAG::Base_PushFloatMsg, [&](const TqrNetMsg&) { isTold = true; });
    NetWork::getInstance()->Connect("127.0.0.1", server.Port());
    EXPECT_TRUE(RunUntil([&] { return isTold && Balance(2) == coins + 700; }));
    EXPECT_FALSE(lord.FindOne<row::unseenend>());
}

TEST_F(CombatOnline, AMissingRoundIsFoughtAtTheEnd) {
    Announce(lair);
    ASSERT_TRUE(Attack({1}));
    const int64_t coins = Balance(2);
    honest = false;  // the server has no run to compare with yet
    server.RefuseNext(MSG_TAG::Combat_RoundStart, "");
    FightOn();
    End();
    EXPECT_EQ(Balance(2), coins + 700);
    EXPECT_EQ(errors, std::vector<std::string>());
}

TEST_F(CombatOnline, LosingTheConnectionBeforeAFightReturnsThePoints) {
    const auto points = [] { return Balance(CURRENCY_TYPE::ActionPt); };
    const auto before = points();
    Announce(lair);
    ASSERT_TRUE(Attack({1}));
    ASSERT_TRUE(RunUntil([&] { return points() < before; }));
    server.DropConnections();
    ASSERT_TRUE(RunUntil([&] { return !server.FirstLord(); }));
    NetWork::getInstance()->Connect("127.0.0.1", server.Port());
    EXPECT_TRUE(RunUntil([&] { return server.FirstLord() && points() == before; }));
}

TEST_F(CombatOnline, NoFightBeginsOnADeletedBoard) {
    constexpr int gone = 4242;
    dev::Fight fight = lair;
    fight.map = gone;
    Announce(fight);
    const int64_t points = Balance(8);
    EXPECT_FALSE(Attack({1}));
    EXPECT_EQ(Balance(8), points);
    const TeamInfoList teams{CombatTeams().GetTeamInfoByData(1)};
    const script::Table battle = dev::BattleRecord(server.realm, 1, teams, teams, gone);
    EXPECT_FALSE(dev::HasAttackerWon(*dev::FightToTheEnd(battle)));
}

// Without this reply the player would be stuck in the result screen.
TEST_F(CombatOnline, AnEndWithoutAFightIsAnswered) {
    Announce(lair);
    auto& fight = server.FirstLord()->fight;
    auto before = std::exchange(fight, nullptr);  // simulates a restart of the server
    EXPECT_FALSE(Attack({1}));
    fight = std::move(before);
    ASSERT_TRUE(Attack({1}));
    FightOn();
    fight = nullptr;
    End();
    EXPECT_EQ(combats.field->m_tReward.Sub("drops").Length(), 0);
}

TEST_F(CombatOnline, ARecordedBattleRunsTheSameOnTheServer) {
    row::warbattleteam& attacker =
        dev::AddBattleTeam(world(), {.cityId = 1, .hero = 213, .heroLevel = 5, .soldiers = {{1101, 60}}});
    row::warbattleteam& defender = dev::AddBattleTeam(
        world(), {.cityId = 1, .hero = 212, .heroLevel = 5, .defends = true, .soldiers = {{1102, 50}}});
    std::string said;
    const base::PrintFunc print = base::SetPrintFunc([&](const std::string& line) { said += line; });
    combats.CheckCombatLog(ReadMailExParam(dev::MakeFightRecord(world(), attacker, defender)));
    EXPECT_TRUE(RunUntil([&] { return said.find("no diff") != std::string::npos; }));
    base::SetPrintFunc(print);
    EXPECT_EQ(errors, std::vector<std::string>());
}

TEST_F(CombatOnline, SeveralEnemyTeamsOpenTheScreenForSeveralTeams) {
    Announce({.source = 256 + 1, .teams = {9001, 9002, 424242}});  // the last team doesn't exist
    EXPECT_EQ(opened.back(), "combat.uimultiprepare");
    EXPECT_EQ(combats.field->m_rules, battle::RULES::BO3);
    EXPECT_EQ(arguments.at(0).AsTable().Length(), 3);  // the player's idle teams
    EXPECT_EQ(arguments.at(1).AsTable().Length(), 2);

    server.RefuseNext(MSG_TAG::Combat_TeamInfo, "部队正忙");
    std::optional<bool> answer;
    const script::Function told = script::Function::Native([&](script::Args args) {
        answer = args[0].IsTrue();
        return script::Value();
    });
    const script::Table teams = script::Table::List({script::Value(CombatTeams().GetTeamInfoByData(1))});
    arguments.at(3).AsFunction()(teams, false, told);
    ASSERT_TRUE(RunUntil([&] { return answer.has_value(); }));
    EXPECT_FALSE(*answer);
    arguments.at(3).AsFunction()(teams, false, told);
    ASSERT_TRUE(RunUntil([&] { return *answer; }));
    EXPECT_EQ(opened.back(), "combat.combatscene");
}
