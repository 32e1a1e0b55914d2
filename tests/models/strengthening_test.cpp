// Tests the advice for a player whose army is too weak. It is derived from the player's records.
#include "record/army.h"
#include "record/city.h"
#include "record/goods.h"
#include "record/guide.h"
#include "record/player.h"
#include "rules/tasks/strengthening.h"

#include "rules/army/teammgr.h"
#include "rules/city/citymgr.h"
#include "rules/economy/currencytypes.h"
#include "rules/hero/heroraising.h"
#include "rules/world/guards.h"
#include "support/playerworld.h"

namespace {

constexpr int64_t footmen = 1101, archers = 1102, drillGround = 107, barracks = 106, easy = 1051001,
                  hard = 1051007;
constexpr int64_t team = 1, leader = 5, better = 6, expBook = 195;

struct Strengthening : PlayerWorld {
    // The player's only team is full, with two types of soldiers. The player owns nothing else.
    void SetUp() override {
        PlayerWorld::SetUp();
        *Teams().lastGuardsPower = 0;
        Add<record::player>({.level = 6});
        Add<record::openfunc>({.index = 0, .value0 = -1});
        for (const int64_t building : {drillGround, barracks})
            Add<record::homebuilding>({.tmplId = building, .level = 1});
        Add<record::hero>({.dataId = leader, .tmplId = 111, .level = 6});
        Add<record::team>({.dataId = team, .pos = 1, .heroId = leader});
        for (const int64_t type : {footmen, archers}) Add<record::soldier>({.tmplId = type, .level = 1});
        SendChanges();
        full = Teams().SlotCapacity(GetRecord<record::team>(team));
        for (const int64_t type : {footmen, archers})
            Add<record::teamsoldier>(
                {.teamId = team, .pos = type - 1100, .tmplId = type, .level = 1, .amount = full});
        SendChanges();
    }
    void EarnCurrency(int64_t amount) {
        world.FindOrThrow<record::player>().Set(
            {.coin = amount, .wood = amount, .stone = amount, .iron = amount, .crystal = amount});
    }
    void Lose(int64_t type) { world.FindOrThrow<record::teamsoldier>({.tmplId = type}).Set({.amount = 0}); }
    int64_t full = 0;
};

}  // namespace

static void PrintTo(const Improvement& improvement, std::ostream* out) {
    *out << improvement.way << " for " << improvement.targetId;
}

TEST_F(Strengthening, TheMostHelpfulAdviceComesFirst) {
    ASSERT_TRUE(IsEasyToTake(easy));
    ASSERT_TRUE(IsHardToTake(hard));
    EXPECT_EQ(ImprovementFor({hard}), Improvement{}) << "a player who owns nothing gets no advice";
    const std::pair<Improvement, std::function<void()>> rising[] = {
        {{Improvement::Promote, footmen},
         [this] {
             EarnCurrency(100000);
             for (const int64_t type : {footmen, archers})
                 world.FindOrThrow<record::soldier>({.tmplId = type}).Set({.level = 3});
             world.FindOrThrow<record::homebuilding>({.tmplId = barracks}).Set({.level = 2});
         }},
        {{Improvement::RaiseType, footmen},
         [this] { world.FindOrThrow<record::player>().Set({.soldierium = 100}); }},
        {{Improvement::TeachHero, leader},
         [this] {
             world.FindOrThrow<record::player>().Set({.level = 7});
             Add<record::item>({.tmplId = expBook, .stack = 1});
         }},
        {{Improvement::EquipHero, leader}, [this] { Add<record::equip>({.tmplId = 1010001}); }},
        {{Improvement::ReplaceHero, team},
         [this] { Add<record::hero>({.dataId = better, .tmplId = 514, .level = 20, .star = 4}); }},
    };
    for (const auto& [improvement, happens] : rising) {
        happens();
        SendChanges();
        EXPECT_EQ(ImprovementFor({hard}), improvement);
        EXPECT_EQ(FindImprovementTarget(improvement.way), improvement.targetId)
            << "the screen must help the hero whom the advice names";
        EXPECT_EQ(ImprovementFor({easy}), Improvement{});
        EXPECT_EQ(ImprovementFor({easy, true}), improvement)
            << "the advice is the same after a defeat at an easy place";
    }
}

// A player who might win isn't advised to use books before the fight.
TEST_F(Strengthening, AdviceComesOnlyBeforeAHopelessFight) {
    constexpr int64_t unsure = 1051004;
    world.FindOrThrow<record::player>().Set({.level = 7});
    Add<record::item>({.tmplId = expBook, .stack = 1});
    for (auto* troop : world.All<record::teamsoldier>()) troop->Set({.level = 3});
    SendChanges();
    ASSERT_TRUE(IsHardToTake(unsure) && !IsHopeless(unsure)) << PowerRatioToGuards(unsure);
    EXPECT_EQ(ImprovementBeforeFight(unsure), Improvement{});
    EXPECT_EQ(ImprovementBeforeFight(hard), (Improvement{Improvement::TeachHero, leader}));
}

TEST_F(Strengthening, MissingSoldiersAreProposed) {
    const std::pair<Improvement, std::function<void()>> steps[] = {
        {{Improvement::EarnCurrency, footmen}, [this] { Lose(footmen), Lose(archers); }},
        {{Improvement::Recruit, footmen}, [this] { EarnCurrency(100000); }},
        {{Improvement::AwaitTraining},
         [this] {
             Add<record::trainsoldier>({.tmplId = footmen, .level = 1, .amount = full, .endTime = noon + 60});
         }},
        {{Improvement::FillTeam, team},
         [this] {
             world.DeleteAll<record::trainsoldier>();
             Add<record::homesoldier>({.tmplId = footmen, .level = 1, .amount = full});
         }},
    };
    for (const auto& [improvement, happens] : steps) {
        happens();
        SendChanges();
        ASSERT_TRUE(NeedsSoldiersFor(hard));
        EXPECT_EQ(WayToGetSoldiers({hard}), improvement);
    }
}

TEST_F(Strengthening, ReservedFoodBuysSoldiersOnlyWhenNoneAreLeft) {
    constexpr int64_t food = CURRENCY_TYPE::Wood;
    EarnCurrency(100000);
    Lose(footmen);
    SendChanges();
    EXPECT_EQ(FindImprovementTarget(Improvement::Recruit), footmen);
    EXPECT_EQ(FindImprovementTarget(Improvement::Recruit, food), 0);
    Lose(archers);
    SendChanges();
    EXPECT_EQ(FindImprovementTarget(Improvement::Recruit, food), footmen);
}

// Camps on the lands sell soldiers of types that the player can't train.
TEST_F(Strengthening, HiredSoldierTypesDontCountAsMissing) {
    constexpr int64_t hired = 1201;
    Add<record::teamsoldier>({.teamId = team, .pos = 3, .tmplId = hired, .level = 1, .amount = 0});
    SendChanges();
    EXPECT_EQ(Teams().MissingSoldierType(), 0);
    world.FindOrThrow<record::teamsoldier>({.tmplId = footmen}).Set({.amount = full / 2});
    SendChanges();
    EXPECT_EQ(Teams().MissingSoldierType(), footmen);
}

// A newer server may have soldier types that this client's tables lack. The client can't propose to train or
// upgrade them.
TEST_F(Strengthening, UnknownTypesAreIgnored) {
    constexpr int64_t unknown = 9999;
    world.FindOrThrow<record::homebuilding>({.tmplId = drillGround})
        .Set({.level = 4});  // gives the team free places
    Add<record::soldier>({.tmplId = unknown, .level = 2});
    Add<record::homesoldier>({.tmplId = unknown, .level = 1, .amount = 1});
    SendChanges();
    EXPECT_EQ(Teams().MissingSoldierType(), 0);
    EXPECT_FALSE(Teams().HavaSoldierCanUpgrade());
}

TEST_F(Strengthening, UnknownHeroesArentProposedForTeaching) {
    Add<record::item>({.tmplId = expBook, .stack = 1});
    Add<record::hero>({.tmplId = 9999, .level = 1});
    SendChanges();
    EXPECT_FALSE(CanAnyHeroLearn());
}

TEST_F(Strengthening, TheBestOfSeveralTeamsIsHelpedFirst) {
    constexpr int64_t second = 2, pupil = 7;
    world.FindOrThrow<record::player>().Set({.level = 7});
    world.FindOrThrow<record::homebuilding>({.tmplId = drillGround}).Set({.level = 2});
    Add<record::item>({.tmplId = expBook, .stack = 1});
    Add<record::hero>({.dataId = pupil, .tmplId = 311, .level = 1});
    Add<record::team>({.dataId = second, .pos = 2, .heroId = pupil});
    SendChanges();
    for (const int64_t taught : {leader, pupil}) {
        EXPECT_EQ(FindImprovementTarget(Improvement::TeachHero), taught);
        world.FindOrThrow<record::hero>({.dataId = taught}).Set({.level = 7});
        SendChanges();
    }
    world.FindOrThrow<record::hero>({.dataId = pupil}).Set({.level = 1});
    SendChanges();
    EXPECT_EQ(FindImprovementTarget(Improvement::TeachHero, 0, 1), 0)
        << "no advice for the second team if only the first one fights";
}

// Before a fight against stronger guards, the player is advised to raise the level of a team's soldiers, even
// if no recruits of a higher level are waiting to join them.
TEST_F(Strengthening, UpgradingVeteransIsAdvisedBeforeAHardFight) {
    EarnCurrency(100000);
    world.FindOrThrow<record::soldier>({.tmplId = archers}).Set({.level = 2});
    SendChanges();
    const double own = TeamManager::PowerWhenFilled(GetRecord<record::team>(team));
    for (const auto& [guards, targetId] : {std::pair{0.9, int64_t{0}}, {1.4, team}}) {
        *Teams().lastGuardsPower = guards * own;
        EXPECT_EQ(FindImprovementTarget(Improvement::RaiseStack), targetId) << guards;
    }
    *Teams().lastGuardsPower = 0;
}

// Soldiers in reserve can also join a team whose hero raises their level.
TEST_F(Strengthening, TeamsWhoseHeroRaisesSoldiersCanBeFilled) {
    constexpr int64_t talent = 30011, raisesSoldiers = 6;
    Lose(footmen);
    Add<record::homesoldier>({.tmplId = footmen, .level = 1, .amount = full});
    Add<record::herotalent>({.heroId = leader, .pos = 1, .tmplId = talent});
    SendChanges();
    const double plain = TeamManager::PowerWhenFilled(GetRecord<record::team>(team));
    script::Table row = Config("skills", talent);
    const script::Value type = row["type"];
    row.Set("type", raisesSoldiers);
    EXPECT_GE(TeamManager::PowerWhenFilled(GetRecord<record::team>(team)), plain);
    row.Set("type", type);
}

// A hero is spare if five others are better, and if the hero isn't a legend, was never upgraded and has no
// copy. A copy can pay for a star.
TEST_F(Strengthening, OnlyUnneededHeroesAreSpare) {
    constexpr int64_t common = 311, epic = 421, legend = 513, first = 20;
    int64_t next = first;
    const auto come = [&](int64_t tmplId, int64_t star = 0) {
        Add<record::hero>({.dataId = next, .tmplId = tmplId, .level = 1, .star = star});
        SendChanges();
        return next++;
    };
    for (int i = 0; i < 3; ++i) come(epic + i);
    come(legend);
    EXPECT_FALSE(FindSpareHero()) << "no hero is spare while there are only as many as teams";
    come(9999);
    EXPECT_FALSE(FindSpareHero()) << "a hero whom only a newer server knows isn't spare";
    come(111);  // the same hero as the leader
    come(common, 1);
    Add<record::equip>({.tmplId = 1010001, .heroId = come(common + 1)});
    come(legend + 1);
    const int64_t weakestEpic = first;
    ASSERT_TRUE(FindSpareHero());
    EXPECT_EQ(FindSpareHero()->dataId(), weakestEpic)
        << "the weakest epic hero is spare if six others are better";

    for (const int64_t level : {2, 1}) {
        for (auto* hero : world.All<record::hero>()) hero->Set({.level = level});
        SendChanges();
        EXPECT_EQ(FindSpareHero() != nullptr, level == 1);
    }
    Add<record::heroskill>({.heroId = weakestEpic, .level = 1});
    SendChanges();
    EXPECT_FALSE(FindSpareHero());
    world.DeleteAll<record::heroskill>();
    come(epic);
    EXPECT_FALSE(FindSpareHero());
    const int64_t spare = come(common + 2);
    EXPECT_EQ(FindSpareHero()->dataId(), spare);
}
