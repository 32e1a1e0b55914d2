#include "app/views/combat/uicombat.h"
#include "base/files.h"
#include "battles.h"
#include "engine/device.h"
#include "engine/engine.h"
#include "engine/skeletondata.h"
#include "rules/army/battlefields.h"
#include "rules/records/playerdatamgr.h"
#include "support/figureexport.h"

using namespace engine;

namespace {

std::vector<std::string> Attackers() {
    return {Battles::Team(514, Battles::light, 30, 4, {1101, 1102, 1203, 1301, 1103})};
}
std::vector<std::string> Defenders() {
    return {Battles::Team(421, Battles::dark, 30, 5, {1401, 1402, 1503, 1201, 1303})};
}

// Counts the visible texts that begin with `words`.
size_t Seen(Node& node, const std::string& words) {
    const auto* text = dynamic_cast<engine::Text*>(&node);
    size_t count = text && text->GetText().starts_with(words);
    for (const NodePtr& child : node.Children())
        if (child->IsVisible()) count += Seen(*child, words);
    return count;
}

}  // namespace

// A battle takes the same course with and without animation.
TEST_F(Battles, AreTheSameWithAndWithoutAnimation) {
    FieldPtr field = Prepare(Attackers(), Defenders(), 3, {.gathersLog = true, .isAuto = true});
    field->FightToTheEnd();
    const std::vector<std::string> log = field->GetLog()->m_gatherInfo;

    field = Prepare(Attackers(), Defenders(), 3, {.gathersLog = true, .isCamera = true});
    Open("combat.combatscene");
    ASSERT_TRUE(RunUntil([&] { return Shows("btnContinue"); }));
    Tap("btnContinue");
    size_t bubbles = 0;  // texts with bonuses during the introduction
    const size_t units = field->GetTeam(false)->m_tSoldiers.size() + field->GetTeam(true)->m_tSoldiers.size();
    float leads = 0;  // how much longer the attackers' bar is than the defenders'
    const auto left = [&](const char* panel) {
        return Find(panel).Find<LoadingBar>("barLeft")->GetPercent();
    };
    for (int i = 0; i < 100 && !Shows("btnSwitch"); ++i) {
        if (Shows("heroInfo_1")) leads = left("heroInfo_1") - left("heroInfo_2");
        Step(i < 10 ? 0.5 : 2);
        bubbles = std::max(bubbles, Seen(Scene(), "攻击+") + Seen(Scene(), "防御+"));
        if (i < 14) TakeScreenshot("fight" + std::to_string(i));
    }
    ASSERT_TRUE(Shows("btnSwitch"));
    EXPECT_EQ(bubbles, 2 * units);
    EXPECT_NE(leads, 0) << "the bars must show which side leads";
    EXPECT_EQ(leads > 0, field->m_nResult == battle::RESULT::WIN);
    EXPECT_TRUE(field->GetLog()->m_gatherInfo == log);

    Tap("btnSwitch");  // replays the battle
    EXPECT_EQ(field->m_nCurRound, 1);
}

TEST_F(Battles, CanShowExportedFigures) {
    const std::string folder = base::TheFiles().WritablePath() + "delivered",
                      figure = "skeleton/soldier/1101";
    for (const std::string& name :
         {figure, std::string("skeleton/soldier/1402"), std::string("skeleton/hero/514")})
        FigureExport(*LoadSkeletonData(name + "/skeleton.json"), FigureExport::Version::Four)
            .Write(folder + "/" + name);
    base::TheFiles().AddSearchPath(folder, true);
    Step();  // releases the previous test's figures
    PurgeSkeletonData();
    ASSERT_TRUE(LoadSkeletonData(figure + "/skeleton.json")->isExported);
    const FieldPtr field = Prepare(Attackers(), Defenders(), 3, {.isCamera = true});
    Open("combat.combatscene");
    ASSERT_TRUE(RunUntil([&] { return Shows("btnContinue"); }));
    Tap("btnContinue");
    Step(12);
    TakeScreenshot("exported");
    for (int i = 0; i < 100 && !Shows("btnSwitch"); ++i) Step(2);
    EXPECT_TRUE(Shows("btnSwitch"));
    base::Files::RemovePath(folder);
    base::TheFiles().ForgetFoundPaths();
    PurgeSkeletonData();
}

TEST_F(Battles, TextsOverAHeroStayUntilNewOnesReplaceThem) {
    const FieldPtr field = Prepare(Attackers(), Defenders(), 3, {.isCamera = true});
    Combats().field = nullptr;
    Open("combat.combatscene", field);
    ASSERT_TRUE(RunUntil([&] { return Shows("btnContinue"); }));
    for (const char* spell : {"招式1", "招式2", "招式3", "招式4", "招式5", "招式6", "招式7"})
        field->m_sceneCombat->Hud()->FloatHeroMsg(spell, false);
    Step(3);
    EXPECT_EQ(Seen(Scene(), "招式"), 6);
    EXPECT_EQ(Seen(Scene(), "招式1"), 0);
}

// Heavy blows shake the ground, but not the numbers over it.
TEST_F(Battles, NumbersCanBeReadWhileTheGroundShakes) {
    const FieldPtr field = Prepare(Attackers(), Defenders(), 3, {.isCamera = true});
    Open("combat.combatscene");
    ASSERT_TRUE(RunUntil([&] { return Shows("btnContinue"); }));
    Tap("btnContinue");
    Node& counts = Find("counts");
    const Node& board = *counts.Parent();
    const Vec2 ground = board.ToWorld({}), numbers = counts.ToWorld({});
    int shaken = 0;
    for (int frame = 0; frame < 1200 && shaken < 5; ++frame) {
        Step(1 / 60.0);
        if (board.ToWorld({}).Distance(ground) < 1) continue;
        TakeScreenshot("blow" + std::to_string(++shaken));
        EXPECT_LT(counts.ToWorld({}).Distance(numbers), 0.1f);
    }
    EXPECT_EQ(shaken, 5);
}

TEST_F(Battles, RunForThreeRounds) {
    const std::string weak = Team(513, "", 1, 0, {1101}), strong = Team(513, "", 40, 3, {1101, 1102});
    const FieldPtr field =
        Prepare({strong, weak, strong}, {weak, strong, weak}, 1, {.rules = battle::RULES::BO3});
    field->SetTimeScale(4);
    Open("combat.combatscene");
    field->m_sceneCombat->Hud()->FloatHeroMsg("招式", false);
    bool sawResult = false;
    for (int i = 0; i < 400 && !Shows("btnSwitch"); ++i) {
        RunUntil([&] { return false; }, 0.002);  // lets art load in the background
        Step(0.2);
        if (field->m_nCurRound == 3)
            EXPECT_EQ(Seen(Scene(), "招式"), 0) << "a new round removes the text of the last round's hero";
        if (Shows("ndSprResult") && !std::exchange(sawResult, true)) {
            Step(0.6);
            TakeScreenshot("round");
        }
    }
    EXPECT_TRUE(sawResult);
    EXPECT_EQ(field->m_nResults, (std::vector<int>{1, 2, 1}));
    EXPECT_EQ(field->m_nResult, battle::RESULT::WIN);
    TakeScreenshot("rounds");
}

// The player taps the give-up button until it reacts, which is between two rounds.
TEST_F(Battles, EndWhenThePlayerGivesUpBetweenRounds) {
    const std::string weak = Team(513, "", 1, 0, {1101}), strong = Team(513, "", 40, 3, {1101, 1102});
    const FieldPtr field = Prepare({strong}, {weak, weak});
    field->SetTimeScale(4);
    Open("combat.combatscene");
    for (int i = 0; i < 4000 && !Shows("btnSwitch"); ++i) {
        RunUntil([&] { return false; }, 0.002);  // lets art load in the background
        if (field->m_nCurRound > 1 && Shows("btnGiveup")) Tap("btnGiveup");
        Step();
    }
    Step(2);
    EXPECT_TRUE(Shows("btnSwitch"));
    EXPECT_EQ(field->m_nResult, battle::RESULT::GIVEUP);
    EXPECT_EQ(Find("combat.combatscene").ScriptGet("m_nSceneStatus").Int(), 4);
}

TEST_F(Battles, ShowBonusesEvenIfARoundStartsAtOnce) {
    // The player's own fight, in which the player starts each round.
    const FieldPtr field =
        Prepare(Attackers(), {Team(111, "", 1, 0, {1101}), Defenders()[0]}, 1, {.isReported = true});
    Open("combat.combatscene");
    const auto start = [&] {
        ASSERT_TRUE(RunUntil([&] { return field->GetTeam(false)->m_tSoldiers[0]->m_sprSoldier != nullptr; }));
        Tap("btnStart");
        Step(1);
        EXPECT_TRUE(Shows("lyEffect_1")) << "no effects are shown in round " << field->m_nCurRound;
    };
    start();
    const auto& display = dynamic_cast<UICombat&>(Find("combat.uicombat"));
    ASSERT_TRUE(RunUntil([&] { return !display.uiAnimaComplete; }, 60));
    start();
}

TEST_F(Battles, ResultsCountTheSurvivors) {
    const std::string strong = Team(513, "", 40, 3, {1101, 1102}), weak = Team(111, "", 20, 0, {1101, 1201});
    for (bool wins : {true, false}) {
        const FieldPtr field = Prepare({wins ? strong : weak}, {wins ? weak : strong}, 1,
                                       {.source = battle::FIELD_SOURCE::Normal, .isReported = true});
        field->FightToTheEnd();
        ASSERT_EQ(field->m_nResult == battle::RESULT::WIN, wins);
        std::set<std::string> left, shown;
        for (const battle::SoldierPtr& soldier : field->GetTeam(!wins)->m_tSoldiers)
            if (soldier->Alive()) left.insert(std::to_string(static_cast<int64_t>(soldier->count)));
        Open("combat.uicombatresult", field);
        Step(1);
        for (const NodePtr& node : Find("ndTroops").Children())
            if (const auto* count = dynamic_cast<engine::Text*>(node.get())) shown.insert(count->GetText());
        EXPECT_EQ(shown, left);
        TakeScreenshot(wins ? "victory" : "defeat");
        for (const auto& [power, mayWin] : {std::pair{95, !wins}, {70, !wins}, {45, false}}) {
            const auto team = [](int strength) {
                return script::Table::List({script::Table::New({{"fightPower", strength}})});
            };
            Combats().CacheBattleTeam(team(power), team(100));
            EXPECT_EQ(Find("combat.uicombatresult").ScriptGet("mayWinYet").IsTrue(), mayWin)
                << "wrong hint about another formation with " << power << " percent of the enemy's power";
        }
        Find("combat.uicombatresult").RemoveFromParent();
    }
}

TEST_F(Battles, ResultsTakeThePlayersSide) {
    GetManager<PlayerDataMgr>().m_nPlayerID = 7;
    enum Player { Raids, IsRaided, HoldsCity };
    for (const Player player : {Raids, IsRaided, HoldsCity}) {
        const FieldPtr field = Prepare({Team(513, "", 40, 3, {1101})}, {Team(111, "", 1, 0, {1101})});
        field->FightToTheEnd();
        const script::Table loot = script::Table::New({{"type", 1}, {"param", 1}, {"amount", 1000}});
        script::Table reward = field->m_tReward;
        reward.Set("drops", script::Table::List({loot}));
        if (player != HoldsCity) reward.Set("isDefence", player == IsRaided ? 1 : 0);
        (player == Raids ? field->m_tAtkArmy : field->m_tDefArmy)->m_tTeamList[0]->info->playerId = 7;
        Open("combat.uicombatresult", field);
        Step(1);
        EXPECT_EQ(Shows("lostText"), player != Raids);
        TakeScreenshot(player == Raids ? "robber" : player == IsRaided ? "robbed" : "city_lost");
        Tap("btnClose");
        EXPECT_EQ(Shows("combat.noderesultdrop"), player != IsRaided);
        Find("combat.uicombatresult").RemoveFromParent();
    }
}

TEST_F(Battles, ManyRewardsStayOnTheScreen) {
    const FieldPtr field = Prepare({Team(513, "", 40, 3, {1101})}, {Team(111, "", 1, 0, {1101})});
    script::Table drops = script::Table::New();
    for (int currency = 1; currency <= 13; ++currency)
        drops.Append(script::Table::New({{"type", 1}, {"param", currency}, {"amount", 1000 * currency}}));
    script::Table(field->m_tReward).Set("drops", drops);
    constexpr float covered = 60;
    const float before = std::exchange(engine::TheDevice().cutout, covered);
    Open("combat.uicombatresult", field);
    Tap("btnClose");
    Step(2);
    TakeScreenshot("many_rewards");
    engine::TheDevice().cutout = before;
    const auto& shown = Find("nodeDrop").Children();
    ASSERT_EQ(shown.size(), 13);
    const float right = engine::TheEngine().VisibleSize().width - covered;
    EXPECT_GE(shown.front()->ToWorld({}).x, covered - 1);
    EXPECT_LE(shown.back()->ToWorld({shown.back()->GetSize().width, 0}).x, right + 1);
}
