#include "base/log.h"
#include "tests/battle/skirmish.h"

namespace battle {
namespace {

class Soldiers : public Skirmish {
  protected:
    // Returns a battle at the beginning of its fighting phase. The test advances its time.
    CombatField& Start(const std::vector<TestStack>& attack, const std::vector<TestStack>& defence) {
        settings.isAuto = true;
        field = Field({attack}, {defence});
        field->PrepareCombat();
        field->StartCombat(false);
        while (!field->IsFighting()) field->Update(FIELD_CONFIG::UPDATE_DT);
        return *field;
    }
    void Seconds(double seconds) { field->Update(seconds); }

    std::unique_ptr<CombatField> field;
};

const TestStack post{.skills = {}, .speed = 0};  // stands and does nothing

}  // namespace

TEST_F(Soldiers, LoseAndGainHitPoints) {
    struct Case {
        double count, hp, change, newCount, newHp;
    };
    for (const Case& test : {Case{10, 100, -30, 10, 70},
                             {10, 100, -100, 9, 100},
                             {10, 40, -250, 7, 90},
                             {10, 100, -1000, 0, 100},
                             {10, 100, -1e300, 0, 100},
                             {5, 40, 60, 5, 100},
                             {5, 40, 61, 6, 1},
                             {5, 40, 260, 7, 100},
                             {9, 40, 1e9, 10, 100},
                             {1, 0, 300, 3, 100}}) {
        CombatField& fight = Start({post}, {post});
        CombatSoldier& soldier = Stack(fight, false);
        soldier.initCount = 10;
        soldier.count = test.count;
        soldier.hp = test.hp;
        soldier.Damage(test.change);
        EXPECT_EQ(soldier.count, test.count);  // the damage is applied with the next update
        Seconds(0.04);
        EXPECT_DOUBLE_EQ(soldier.count, test.newCount) << test.change;
        EXPECT_DOUBLE_EQ(soldier.hp, test.newHp) << test.change;
    }
}

TEST_F(Soldiers, HealingIsAmplifiedAndInvalidAmountsAreRefused) {
    CombatField& fight = Start({post}, {post});
    CombatSoldier& soldier = Stack(fight, false);
    soldier.hp = 10;
    soldier.attributes.Set(ATTR_TYPE::HEAL_AMP, 5000);
    soldier.Damage(11);
    soldier.Damage(11, false, true);
    soldier.Damage(std::nan(""));
    soldier.Damage(-HUGE_VAL);
    Seconds(0.04);
    EXPECT_DOUBLE_EQ(soldier.hp, 10 + 16 + 11);
    EXPECT_EQ(Logged(fight, "refused amount"), 2);
}

TEST_F(Soldiers, WalkTileByTileIntoReach) {
    // Speed 5 crosses a plain tile in a second.
    CombatField& fight = Start({{.skills = {SWORD}}}, {post});
    const CombatSoldier &walker = Stack(fight, false), &target = Stack(fight, true);
    const int apart = hex_distance(walker.tile->m_tCoord, target.tile->m_tCoord);
    Seconds(3.5);
    EXPECT_EQ(hex_distance(walker.tile->m_tCoord, target.tile->m_tCoord), apart - 4);
    EXPECT_EQ(walker.Status(), UNIT_STATUS::MOVE);
    EXPECT_GT(point_distance(walker.GetPosition(), walker.position), 20);
    Seconds(apart);
    EXPECT_EQ(hex_distance(walker.tile->m_tCoord, target.tile->m_tCoord), 1);
    EXPECT_GT(Logged(fight, "normal damage"), 0);
}

TEST_F(Soldiers, ArrowsTakeTimeToFly) {
    CombatField& fight = Start({{.skills = {BOW}, .type = 2}}, {post});
    CombatSoldier &archer = Stack(fight, false), &target = Stack(fight, true);
    fight.m_tMap->Tile(hex_neighbor(hex_neighbor(target.tile->m_tCoord, 4), 4))->SetSoldier(&archer);
    archer.SetPosition(target.position + Point{300, 0}, false);  // the arrow flies for 0.2 s
    Seconds(0.1);
    ASSERT_EQ(archer.Status(), UNIT_STATUS::USESKILL);
    Seconds(0.4);  // the bow is drawn and the arrow shot
    EXPECT_EQ(Logged(fight, "normal damage"), 0);
    Seconds(0.2);
    EXPECT_EQ(Logged(fight, "normal damage"), 1);
}

TEST_F(Soldiers, ADazeInterruptsAStrike) {
    effects->effects[20] = "{type=3, tmplid=20, params={lifebase=2000}}";
    CombatField& fight = Start({{.skills = {SLOW_SWORD}}}, {post});
    CombatSoldier &striker = Stack(fight, false), &target = Stack(fight, true);
    fight.m_tMap->Tile(hex_neighbor(target.tile->m_tCoord, 4))->SetSoldier(&striker);
    Seconds(1.1);
    ASSERT_EQ(striker.Status(), UNIT_STATUS::USESKILL);
    striker.CreateBuff(striker, 20);
    Seconds(1.9);  // the hit was due after 1.5 s
    EXPECT_EQ(Logged(fight, "normal damage"), 0);
    Seconds(0.8);
    EXPECT_EQ(Logged(fight, "normal damage"), 1);
    EXPECT_EQ(striker.Status(), UNIT_STATUS::USESKILL);
}

TEST_F(Soldiers, LeaveTheirTileWhenTheyDieAndMayRevive) {
    effects->effects[21] =
        "{type=36, tmplid=21, params={value=function(level, count, init) return init / 2 end}}";
    effects->triggers[2] =
        "{tmplid=2, timing=22, type=0, maxtimes=1, delay=0, effectlist={21}, params={}, "
        "trigprobfunc=function() return 10000 end}";
    CombatField& fight = Start({post, post}, {post});
    CombatSoldier &mortal = Stack(fight, false, 0), &phoenix = Stack(fight, false, 1);
    phoenix.CreateBuffTrigger(phoenix, 2);
    HexTile* const grave = mortal.tile;
    for (CombatSoldier* soldier : {&mortal, &phoenix}) soldier->Damage(-1e9);
    Seconds(0.04);
    EXPECT_TRUE(mortal.IsDead());
    EXPECT_FALSE(mortal.tile || grave->m_tSoldier);
    EXPECT_TRUE(mortal.Revivable());
    EXPECT_EQ(phoenix.Status(), UNIT_STATUS::DYING);
    EXPECT_TRUE(phoenix.tile);
    Seconds(2.1);
    EXPECT_EQ(phoenix.Status(), UNIT_STATUS::WAIT);
    EXPECT_EQ(phoenix.count, 25);

    mortal.DoRevive(700, *grave);
    Seconds(0.04);
    EXPECT_EQ(mortal.count, 7);
    EXPECT_EQ(grave->m_tSoldier, &mortal);
}

TEST_F(Soldiers, StayOneRoundIfSummoned) {
    CombatField& fight = Start({post}, {post});
    HexTile& place = *fight.m_tMap->Tile(roffset_to_cube(EVEN, {5, 3}));
    CombatSoldier* summoned = fight.CreateSummonCreature(7, 0, 1, true, 30, place);
    ASSERT_TRUE(summoned);
    EXPECT_EQ(summoned->id, -2);
    EXPECT_EQ(place.m_tSoldier, summoned);
    const int errors = base::ErrorCount();
    EXPECT_FALSE(fight.CreateSummonCreature(7, 0, 1, true, 30, place)->tile);
    EXPECT_EQ(base::ErrorCount(), errors + 1);
    fight.PrepareCombat();
    EXPECT_EQ(fight.GetTeam(true)->m_tSoldiers.size(), 1u);
}

TEST_F(Soldiers, AttackTheirOwnSideWhenConfused) {
    effects->effects[22] = "{type=29, tmplid=22, params={lifebase=-1}}";
    CombatField& fight = Start({{.skills = {SWORD}}, post}, {post});
    CombatSoldier& traitor = Stack(fight, false, 0);
    EXPECT_EQ(traitor.FindMoveTarget(), &Stack(fight, true));
    traitor.CreateBuff(traitor, 22);
    EXPECT_EQ(traitor.FindMoveTarget(3), &Stack(fight, false, 1));
    // A confused unit counts the enemies as its own side.
    EXPECT_EQ(traitor.GetSurroundSoldierAmount(1, 20), 1);
    EXPECT_EQ(traitor.GetSurroundSoldierAmount(3, 20), 2);
}

}  // namespace battle
