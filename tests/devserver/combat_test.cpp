// A fight that the server sets up, from its announcement to the rewards.
#include "devserver/features/combat.h"
#include "rules/records/notifydispatch.h"
#include "app/models/combat/combatmanager.h"
#include "rules/army/combatteammgr.h"
#include "app/models/support/screens.h"
#include "engine/engine.h"
#include "engine/scene.h"
#include "tests/devserver/online.h"

namespace {

struct CombatOnline : Online {
    CombatManager& combats = Combats();
    std::vector<std::string> opened;
    ScreenHooks::Arguments arguments;

    void SetUp() override {
        Online::SetUp();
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
        combats.field = combats.waitStartField = nullptr;
        Online::TearDown();
    }
    void Announce(const dev::Fight& fight) {
        combats.field = nullptr;
        dev::StartFight(*server.FirstLord(), fight);
        ASSERT_TRUE(Until([&] { return combats.field != nullptr; }));
    }
    bool Attack(const std::vector<int64_t>& teams) {
        TeamInfoList infos;
        for (int64_t team : teams) infos.push_back(CombatTeams().GetTeamInfoByData(team));
        std::optional<bool> answer;
        combats.CombatSetAtkArmy(infos, [&](bool ok) { answer = ok; });
        return Until([&] { return answer.has_value(); }) && *answer;
    }
    static int64_t Soldiers(int64_t team) {
        int64_t count = 0;
        for (const RecordPtr& slot : AllRecords("teamsoldier", {{"teamId", team}})) count += slot->Int("amount");
        return count;
    }
    void FightOn() {
        battle::CombatField& field = *combats.field;
        field.m_bAnimate = false;
        while (!field.m_bBattleEnd) {
            field.PrepareCombat();
            field.StartCombat(true);
        }
    }
};

}  // namespace

TEST_F(CombatOnline, FromTheAnnouncementToTheRewards) {
    Announce({.source = 4, .map = 1, .teams = {9002}, .seed = 20240607});
    EXPECT_EQ(opened.back(), "combat.uisingleprepare");
    EXPECT_EQ(arguments.at(0).AsTable().Length(), 1);
    EXPECT_TRUE(combats.field->CheckValid() == false && combats.field->m_tDefArmy);
    EXPECT_EQ(combats.field->m_source, 4);

    ASSERT_TRUE(Attack({1, 2}));
    const int64_t before = Soldiers(1);
    FightOn();
    EXPECT_EQ(combats.field->m_nResult, battle::RESULT::WIN);
    EXPECT_EQ(combats.field->m_cacheFightLog.count(2), 1u);  // the first round, under the next one's number
    EXPECT_NE(combats.field->cbtStatusCheckTag, 0u);

    const int64_t coins = Held(2);
    bool rewarded = false;
    combats.BattleEnd([&] { rewarded = true; });
    ASSERT_TRUE(Until([&] { return rewarded; }));
    EXPECT_EQ(Held(2), coins + 500);
    EXPECT_EQ(combats.field->m_tReward.Sub("drops").Sub(1).Number("amount"), 500);
    EXPECT_EQ(combats.field->m_tReward.Sub("exp").Length(), 1);  // only the first team fought
    EXPECT_LT(Soldiers(1), before);

    FieldPtr closed;
    combats.callback = [&](const FieldPtr& field) { closed = field; };
    combats.CombatResult();
    EXPECT_TRUE(closed);
    EXPECT_FALSE(combats.field || combats.callback);
}

TEST_F(CombatOnline, SeveralEnemiesAskForSeveralTeams) {
    Announce({.source = 256 + 1, .teams = {9001, 9002, 424242}});  // the last one doesn't exist
    EXPECT_EQ(opened.back(), "combat.uimultiprepare");
    EXPECT_EQ(combats.field->m_rules, battle::RULES::BO3);
    EXPECT_EQ(arguments.at(0).AsTable().Length(), 2);  // own idle teams
    EXPECT_EQ(arguments.at(1).AsTable().Length(), 2);

    server.RefuseNext(MSG_TAG::Combat_TeamInfo, "部队正忙");
    std::optional<bool> answer;
    const script::Function told = script::Function::Native([&](script::Args args) {
        answer = args[0].Truth();
        return script::Value();
    });
    const script::Table teams = script::Table::List({script::Value(CombatTeams().GetTeamInfoByData(1))});
    arguments.at(3).AsFunction()(teams, false, told);
    ASSERT_TRUE(Until([&] { return answer.has_value(); }));
    EXPECT_FALSE(*answer);
    arguments.at(3).AsFunction()(teams, false, told);
    ASSERT_TRUE(Until([&] { return *answer; }));
    EXPECT_EQ(opened.back(), "combat.combatscene");
}
