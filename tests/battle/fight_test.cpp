#include <numbers>

#include "base/log.h"
#include "tests/battle/skirmish.h"

namespace battle {
namespace {

// Records what the views below were told to show.
struct Seen {
    int calls = 0, projectiles = 0;
    bool battleOver = false;
    std::vector<std::string> texts, animations;
};

struct Figure final : UnitSprite {
    Seen& seen;
    explicit Figure(Seen& seen) : seen(seen) {}
    void PlayAnimation(const std::string& name, bool, double) override { seen.animations.push_back(name); }
    void SetDirection(double) override { ++seen.calls; }
    void SetPosition(Point, bool) override { ++seen.calls; }
    void PlayEffect(int, int) override { ++seen.calls; }
    void PlayEffect(const std::string&, int) override { ++seen.calls; }
    void PlayLoopEffect(int, int, int) override { ++seen.calls; }
    void StopLoopEffect(int, int) override { ++seen.calls; }
    void ShowAsSummon() override { ++seen.calls; }
    void SetTimeScale(double) override {}
    void Pause() override {}
    void Resume() override {}
    void Reset() override {}
    void AddCost(bool, double) override { ++seen.calls; }
    void PlayString(const std::string& text, TextStyle) override { seen.texts.push_back(text); }
    void ShowCount(bool) override { ++seen.calls; }
    void ShowDeath(BuffOwner*) override { ++seen.calls; }
};

struct Watcher final : BattleView, BattleHud {
    Seen seen;
    std::vector<std::unique_ptr<Figure>> figures;

    void OnFieldLost() override {}
    void OnRoundOver() override {}
    void OnBattleOver() override { seen.battleOver = true; }
    void CreateSoldierSprite(CombatSoldier& soldier, bool) override {
        soldier.AttachWithView(*figures.emplace_back(std::make_unique<Figure>(seen)));
    }
    void CreateProjectile(const ProjectileShow& show) override {
        seen.projectiles += show.time > 0;
        const Point way = show.end - show.start;
        const double turn = show.startAngle * std::numbers::pi / 180, side = show.isDefend ? -1 : 1;
        EXPECT_NEAR(side * (way.x * std::cos(turn) - way.y * std::sin(turn)), std::hypot(way.x, way.y), 0.1)
            << "a projectile must point in its flight direction";
    }
    void CreateBackProjectile(const ProjectileShow&) override { ++seen.calls; }
    void CreateFieldAnima(const std::string&, const std::string&, bool) override { ++seen.calls; }
    void PlayFieldEffect(int, Point, int) override { ++seen.calls; }
    void PlayEnterEffect(bool) override { ++seen.calls; }
    void PlayBuffEffect() override { ++seen.calls; }
    void PlayHeroAttr(bool) override { ++seen.calls; }
    void ResortZOrder() override { ++seen.calls; }
    void SetTimeScale(double) override {}
    void Pause() override {}
    void Resume() override {}
    BattleHud* Hud() override { return this; }

    void PushCombatEffect(const SkillTmpl&, double, int, bool) override { ++seen.calls; }
    void FloatHeroMsg(const std::string& text, bool) override { seen.texts.push_back(text); }
    void FloatWeaponMsg(const std::string& text, bool, int) override { seen.texts.push_back(text); }
    void PlayHeroSkillUseEffect(int, bool, int) override { ++seen.calls; }
    void PlayWeaponSkillUseEffect(int, const std::string&, bool, int) override { ++seen.calls; }
    Point GetHeroSkillInitPos(bool, int) override { return {5, 700}; }
    Point GetWeaponSkillInitPos(bool, int) override { return {9, 700}; }
};

class Fight : public Skirmish {
  protected:
    const std::vector<TestStack> mixed{{.skills = {SWORD, CLEAVE, FURY}},
                                       {.skills = {BOW, WARCRY}, .type = 2},
                                       {.skills = {SWORD, THORNS}, .type = 3, .speed = 8}};
    Fight() {
        heroSkills = {BOLT};
        obstacles = "{hex={q=3,r=3,s=-6}, cost=-1, flycost=10}, {hex={q=4,r=1,s=-5}, cost=20, flycost=10}";
    }
};

}  // namespace

// Each hash stands for the course of a battle that players and servers have seen before. These battles must
// not change by accident. The game server doesn't prescribe some things, such as paths and the duration of
// steps. If you change one of them on purpose, copy the new hashes.
TEST_F(Fight, MatchesStoredHashes) {
    struct Case {
        const char* name;
        std::vector<TestStack> attack, defence;
        uint64_t hash;
    };
    const std::vector<TestStack> swords{{.skills = {SWORD}}, {.skills = {SWORD}}};
    for (const Case& fight :
         {Case{"swords", swords, swords, 0xf0e8e6223498d031}, Case{"mixed", mixed, mixed, 0x3b28a77d622beb28},
          Case{"mixed against swords", mixed, swords, 0x9895e609545dfef0}}) {
        const auto field = Field({fight.attack}, {fight.defence});
        field->PrepareCombat();
        field->StartCombat(false);
        const uint64_t hash = HashLines(field->GetLog()->m_gatherInfo);
        EXPECT_EQ(hash, fight.hash) << fight.name << base::Format(": now 0x%x", hash);
        EXPECT_TRUE(field->m_bBattleEnd) << fight.name;
        EXPECT_FALSE(field->m_bAllTimeOut) << fight.name;
    }
}

TEST_F(Fight, IsTheSameWithAndWithoutDisplay) {
    std::vector<TestStack> four = mixed;
    four.push_back({.skills = {SWORD, FURY}});
    const auto headless = Field({four}, {four});
    headless->PrepareCombat();
    headless->StartCombat(false);

    settings.isAnimated = true;
    const auto shown = Field({four}, {four});
    Watcher watcher;
    shown->AttachWithView(&watcher);
    shown->PrepareCombat();
    for (bool isDefend : {false, true})
        for (const SoldierPtr& soldier : shown->GetTeam(isDefend)->m_tSoldiers)
            watcher.CreateSoldierSprite(*soldier, isDefend);
    shown->StartCombat(false);
    shown->SetTimeScale(2);
    const std::vector<double> frames{0.016, 0.017, 0.05, 0.001, 0.2};  // an uneven frame rate
    for (size_t i = 0; !shown->m_bBattleEnd; ++i) {
        ASSERT_LT(i, 100000u);
        shown->Step(frames[i % frames.size()]);
    }
    EXPECT_EQ(headless->GetLog()->m_gatherInfo, shown->GetLog()->m_gatherInfo);
    EXPECT_EQ(headless->m_nResult, shown->m_nResult);
    EXPECT_TRUE(watcher.seen.battleOver);
    watcher.figures.clear();  // destroyed figures detach from their soldiers
    EXPECT_FALSE(Stack(*shown, false).m_sprSoldier);
    EXPECT_GT(watcher.seen.projectiles, 0);
    for (const char* text : {"Bolt", "Warcry", "连击", "反击"})
        EXPECT_TRUE(std::count(watcher.seen.texts.begin(), watcher.seen.texts.end(), text)) << text;
    for (const char* name : {"idle", "walk", "dead"})
        EXPECT_TRUE(std::count(watcher.seen.animations.begin(), watcher.seen.animations.end(), name)) << name;
}

// Neither the order of moves nor the walking direction may give one side an advantage.
TEST_F(Fight, EqualTeamsWinEquallyOften) {
    heroSkills.clear();
    obstacles.clear();
    settings.gathersLog = false;
    for (const TestStack& stack : {TestStack{.skills = {SWORD}}, TestStack{.skills = {BOW}, .type = 2}})
        for (size_t stacks : {1u, 3u}) {
            const std::vector<TestStack> team(stacks, stack);
            int won = 0;
            constexpr int fights = 60;
            for (uint32_t i = 1; i <= fights; ++i) {
                settings.seed = i * 2654435761u;
                const auto field = Field({team}, {team});
                field->PrepareCombat();
                field->StartCombat(false);
                won += field->m_nResult == RESULT::WIN;
            }
            EXPECT_NEAR(won, fights / 2, 14) << stacks << " stacks of type " << stack.type;
        }
}

TEST_F(Fight, RulesDecideWhoWins) {
    const std::vector<TestStack> strong{{.skills = {SWORD}, .count = 500}},
        weak{{.skills = {SWORD}, .count = 5}};
    struct Case {
        RULES rules;
        std::vector<std::vector<TestStack>> attack, defence;
        RESULT result;
        int rounds;
    };
    const Case cases[] = {
        {RULES::NORMAL, {strong}, {weak, weak, weak}, RESULT::WIN, 3},
        {RULES::BO3, {strong, strong, weak}, {weak, weak, strong}, RESULT::WIN, 2},
        {RULES::BO3, {weak, weak, strong}, {strong, strong, weak}, RESULT::LOSE, 2},
        {RULES::BO3, {strong, strong}, {weak, weak, weak, weak, weak}, RESULT::LOSE, 1},
        {RULES::ALLWIN, {strong, strong}, {weak, weak}, RESULT::WIN, 2},
        {RULES::ALLWIN, {strong, weak, strong}, {weak, strong, weak}, RESULT::LOSE, 2},
    };
    for (const Case& fight : cases) {
        settings.rules = fight.rules;
        const auto field = Field(fight.attack, fight.defence);
        field->FightToTheEnd();
        EXPECT_EQ(field->m_nResult, fight.result) << &fight - cases;
        EXPECT_EQ(field->m_nCurRound - 1, fight.rounds) << &fight - cases;
    }
}

TEST_F(Fight, EndsWhenTimeIsUp) {
    const std::vector<TestStack> idle{{.skills = {SWORD}, .speed = 0}};
    settings.maxTime = 10;
    const auto field = Field({idle}, {idle});
    field->PrepareCombat();
    field->StartCombat(false);
    EXPECT_EQ(field->m_nResults, std::vector<int>{3});
    EXPECT_TRUE(field->m_bAllTimeOut);
    EXPECT_EQ(field->m_nResult, RESULT::LOSE);
    EXPECT_TRUE(field->m_tAtkTeam->isOut);
    EXPECT_FALSE(field->m_tDefTeam->isOut);
    EXPECT_DOUBLE_EQ(field->m_nCombatLogicTime, 10000);
}

TEST_F(Fight, StacksStartWhereThePlayerPutThemForTheRound) {
    settings.startSlots = {{6, 4}};
    const auto field = Field({mixed}, {mixed});
    const auto expectSlots = [&](int first, int second) {
        for (const auto& [stack, slot] : {std::pair(0, first), {1, second}})
            EXPECT_EQ(Stack(*field, false, stack).tile->m_tCoord,
                      field->m_tMap->GetStartPosCoord(false, slot));
    };
    field->PrepareCombat();
    expectSlots(6, 4);
    field->PrepareCombat({2, 5});
    expectSlots(2, 5);
}

TEST_F(Fight, LongRoundsEscalateInSomeKindsOfBattle) {
    std::vector<int> escalating;
    for (settings.source = 0; settings.source < 16; ++settings.source)
        if (Field({mixed}, {mixed})->IsHaveTimeOut()) escalating.push_back(settings.source);
    EXPECT_EQ(escalating, (std::vector<int>{3, 6, 7, 8, 9}));
}

TEST_F(Fight, RefusesChangesWhileItRuns) {
    settings.isAuto = true;
    const auto field = Field({mixed}, {mixed});
    field->PrepareCombat();
    field->StartCombat(false);
    field->Update(1);
    const int errors = base::ErrorCount();
    field->SetAtkArmy({});
    field->SetCombatStatus({});
    field->StartCombat(false);
    EXPECT_EQ(base::ErrorCount(), errors + 3);
    EXPECT_TRUE(field->CheckValid());

    // A restarted battle takes the same course, with the same seed and the same number of soldiers.
    field->Update(200);
    const std::vector<std::string> first = field->GetLog()->m_gatherInfo;
    field->ReStart(true);
    EXPECT_EQ(field->m_tAtkArmy->GetWinTimes() + field->m_tDefArmy->GetWinTimes(), 0);
    field->ResetLog(true);
    field->PrepareCombat();
    field->StartCombat(false);
    field->Update(200);
    EXPECT_TRUE(field->m_bBattleEnd);
    EXPECT_EQ(first, field->GetLog()->m_gatherInfo);
}

TEST_F(Fight, CanBeResetAndRepeated) {
    const auto field = Field({mixed, mixed}, {mixed});
    const CombatStatus before = field->GetCombatStatus();
    EXPECT_EQ(before.checkTag, 2460562366u) << "the game server calculates the same value";
    auto run = [&field] {
        field->ResetLog(true);
        field->Reset();
        field->PrepareCombat();
        field->StartCombat(false);
        return field->GetLog()->m_gatherInfo;
    };
    const std::vector<std::string> first = run();
    const CombatStatus after = field->GetCombatStatus();
    EXPECT_NE(after.checkTag, before.checkTag);
    field->SetCombatStatus(before);
    EXPECT_EQ(field->GetCombatStatus().checkTag, before.checkTag);
    EXPECT_EQ(run(), first);
    EXPECT_EQ(field->GetCombatStatus().checkTag, after.checkTag);
}

TEST_F(Fight, EditorTestsOneSkillAtATime) {
    heroSkills.clear();
    const auto test = settings.editorTest = std::make_shared<EditorTest>();
    const auto field = Field({{{.skills = {CLEAVE}}}}, {{{.skills = {}, .count = 10000, .speed = 0}}});
    field->PrepareCombat();
    field->StartCombat(false);
    EXPECT_TRUE(test->isEnd && field->m_bBattleEnd);
    EXPECT_EQ(Logged(*field, "normal damage"), 1);
    EXPECT_EQ(Logged(*field, "random "), 0);
    ASSERT_TRUE(test->log.contains("1"));
    EXPECT_NE(test->log["1"].find("::dmgmin damage="), std::string::npos) << test->log["1"];
}

}  // namespace battle
