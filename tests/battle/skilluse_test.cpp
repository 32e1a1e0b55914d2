#include "tests/battle/skirmish.h"

namespace battle {
namespace {

class SkillUses : public Skirmish {
  protected:
    // Puts a swordsman next to a target that survives everything, and returns the swordsman.
    CombatSoldier& Duel(const std::vector<int>& skills) {
        settings.isAuto = true;
        field = Field({{{.skills = skills}}}, {{{.skills = {}, .count = 1000000, .speed = 0}}});
        field->PrepareCombat();
        CombatSoldier &striker = Stack(*field, false), &target = Stack(*field, true);
        field->m_tMap->Tile(hex_neighbor(target.tile->m_tCoord, 4))->SetSoldier(&striker);
        field->StartCombat(false);
        return striker;
    }
    long Hits() const { return Logged(*field, "normal damage"); }

    std::unique_ptr<CombatField> field;
};

}  // namespace

TEST_F(SkillUses, CooldownsBeginWhenTheUseEnds) {
    // 1 s of animation and 1 s of cooldown: a strike every two seconds.
    CombatSoldier& striker = Duel({SWORD});
    field->Update(introduction + 9.5);
    EXPECT_EQ(Hits(), 5);
    EXPECT_TRUE(striker.skills.at(0)->isNormal);
    striker.skills.at(0)->AddColdTimer(60000);
    field->Update(20);
    EXPECT_EQ(Hits(), 5);
}

TEST_F(SkillUses, StreaksAndPursuitsAddStrikes) {
    // Each streak effect repeats every strike once: one strike becomes 2, and these become 4. The effect with
    // the higher key comes first.
    effects->effects[30] = "{type=4, tmplid=30, params={streakKey=2, prob=10000, times=5000, lifebase=-1}}";
    effects->effects[31] = "{type=4, tmplid=31, params={streakKey=1, prob=10000, times=2000, lifebase=-1}}";
    effects->effects[32] = "{type=42, tmplid=32, params={prob=10000, skillid=41, lifebase=-1}}";
    // The pursuit's skill uses effect 2, since a target can't have effect 1 twice at a time.
    tables->texts[41] = "usage={type=2}, bufflist={2}";
    CombatSoldier& striker = Duel({SWORD});
    striker.CreateBuff(striker, 30);
    striker.CreateBuff(striker, 31);
    field->Update(introduction + 1.5);
    EXPECT_EQ(Hits(), 4);
    EXPECT_EQ(striker.attributes[ATTR_TYPE::DMGTIMES], COMBAT_CALC_UNIT);
    striker.CreateBuff(striker, 32);
    field->Update(2);
    EXPECT_EQ(Hits(), 4 + 8);
}

TEST_F(SkillUses, AnEffectMayRemoveAnExtraStrike) {
    effects->effects[31] = "{type=4, tmplid=31, params={prob=10000, lifebase=-1}}";
    effects->effects[33] = "{type=25, tmplid=33, params={value=-1}}";
    effects->triggers[5] =
        "{tmplid=5, timing=16, type=0, maxtimes=1, delay=0, effectlist={33}, params={}, trigprobfunc=function() return 10000 end}";
    CombatSoldier& striker = Duel({SWORD});
    striker.CreateBuff(striker, 31);
    striker.CreateBuffTrigger(striker, 5);
    field->Update(introduction + 1.5);
    EXPECT_EQ(Hits(), 1);
    field->Update(2);
    EXPECT_EQ(Hits(), 1 + 2);
}

TEST_F(SkillUses, APursuitWithoutASkillDoesNothing) {
    effects->effects[32] = "{type=42, tmplid=32, params={prob=10000, lifebase=-1}}";
    CombatSoldier& striker = Duel({SWORD});
    striker.CreateBuff(striker, 32);
    field->Update(introduction + 1.5);
    EXPECT_EQ(Hits(), 1);
    EXPECT_EQ(Logged(*field, "check trigger timing:23"), 1);
}

TEST_F(SkillUses, EachCheckDrawsARandomNumber) {
    tables->texts[CLEAVE] += ", useprob=0";
    Duel({CLEAVE});
    field->Update(introduction);
    const long before = Logged(*field, "random");
    field->Update(9.9);
    EXPECT_NEAR(Logged(*field, "random") - before, 99, 1);
}

TEST_F(SkillUses, FlagsAndAZeroChancePreventSkills) {
    effects->effects[33] = "{type=31, tmplid=33, params={refKey='NO_BASE_SKILL', lifebase=3000}}";
    effects->effects[34] = "{type=22, tmplid=34, params={name='SKILL_PROB', value=-10000, lifebase=-1}}";
    CombatSoldier& striker = Duel({SWORD});
    striker.CreateBuff(striker, 33);
    field->Update(introduction + 2.9);
    EXPECT_EQ(Hits(), 0);
    field->Update(1);
    EXPECT_EQ(Hits(), 1);
    striker.CreateBuff(striker, 34);
    field->Update(10);
    EXPECT_EQ(Hits(), 1);
}

TEST_F(SkillUses, SomeNeedTheLossOfMoreThanHalfTheStack) {
    tables->texts[43] = "prereq={type=3}, usage={type=2}, bufflist={1}";
    CombatSoldier& striker = Duel({43});
    for (double left : {25, 24}) {
        striker.count = left;
        EXPECT_EQ(striker.skills.at(0)->PrepareUse(), left < 25) << left << " of 50";
    }
}

TEST_F(SkillUses, EnterSkillsComeBeforeTheFight) {
    CombatSoldier& striker = Duel({SWORD, WARCRY});
    const double calm = striker.attributes[ATTR_TYPE::ATK];
    field->Update(introduction);
    EXPECT_EQ(striker.Status(), UNIT_STATUS::USEENTERSKILL);
    EXPECT_FALSE(field->IsFighting());
    field->Update(0.7);
    EXPECT_TRUE(field->IsFighting());
    EXPECT_DOUBLE_EQ(striker.attributes[ATTR_TYPE::ATK], calm * 1.2);
}

TEST_F(SkillUses, ADazeDuringAnEnterSkillDoesntDelayTheFight) {
    effects->effects[44] = "{type=3, tmplid=44, params={lifebase=1000}}";
    CombatSoldier& striker = Duel({SWORD, WARCRY});
    const double calm = striker.attributes[ATTR_TYPE::ATK];
    field->Update(introduction);
    striker.CreateBuff(striker, 44);
    field->Update(0.9);
    EXPECT_TRUE(field->IsFighting());
    EXPECT_EQ(striker.attributes[ATTR_TYPE::ATK], calm);
    field->Update(1);
    EXPECT_GT(striker.attributes[ATTR_TYPE::ATK], calm) << "the enter skill continues after the daze";
}

TEST_F(SkillUses, HeroesTryASkillEveryTwoSeconds) {
    tables->texts[BOLT] += ", useprob=10000";
    heroSkills = {BOLT};
    Duel({});
    field->Update(introduction + 1.9);
    EXPECT_EQ(Logged(*field, "owner:0, check trigger timing:17"), 0);
    field->Update(0.2);
    EXPECT_EQ(Logged(*field, "owner:0, check trigger timing:17"), 2);  // one hero on each side
}

TEST_F(SkillUses, SiegeWeaponsShootUnlessDisabled) {
    tables->texts[42] =
        "prereq={type=0}, target={type=1}, usage={type=6}, bufflist={42}, atkcold=1000, anilength=500";
    effects->effects[42] =
        "{type=14, tmplid=42, params={value=function(level, count) return count / 10 end}}";
    effects->effects[43] = "{type=20, tmplid=43, params={lifebase=-1}}";
    weaponSkills = {42};
    Duel({});
    const CombatSoldier& target = Stack(*field, true);
    field->Update(introduction + 2.1);
    EXPECT_EQ(target.count, 900000);
    CombatWeapon& weapon = *field->GetTeam(false)->m_tWeapons.at(0);
    EXPECT_EQ(weapon.id, 2);
    weapon.CreateBuff(weapon, 43);
    field->Update(10);
    EXPECT_EQ(target.count, 900000);
}

TEST_F(SkillUses, PassiveSkillsCountMatchingStacks) {
    tables->texts[40] =
        "type=1, bufflist={40}, soldierMatch=function(tmpl, level, star) return level > 0 end, "
        "soldierMatchMax=function(level) return 2 end";
    effects->effects[40] =
        "{type=1, tmplid=40, params={attrtype='attack', operate='absolute', lifebase=-1, "
        "value=function(level) return 100 * level end}}";
    const TestStack banner{.skills = {40}}, other{.skills = {}};
    for (const auto& [team, bonus] :
         {std::pair(std::vector{banner}, 100), {std::vector{banner, other, other}, 200}}) {
        const auto fight = Field({team}, {{other}});
        fight->PrepareCombat();
        const CombatSoldier& holder = Stack(*fight, false);
        EXPECT_EQ(holder.attributes[ATTR_TYPE::ATK], holder.finalAttributes[ATTR_TYPE::ATK] + bonus);
        EXPECT_TRUE(holder.skills.empty());
    }
}

TEST_F(SkillUses, ANormalAttackIgnoresTheKindInItsTable) {
    for (int kind : {0, 1, 5, 256}) {
        tables->texts[50 + kind] = base::Format("type=%d, ", kind) + tables->texts[SWORD];
        const auto fight = Field({{{.skills = {50 + kind}, .normalAttack = 50 + kind}}}, {{{.skills = {}}}});
        fight->PrepareCombat();
        ASSERT_EQ(Stack(*fight, false).skills.size(), 1) << kind;
        EXPECT_TRUE(Stack(*fight, false).skills[0]->isNormal);
    }
}

}  // namespace battle
