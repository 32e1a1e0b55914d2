// Damage of strikes, of magic and of direct losses. Ten soldiers that deal 20 each do 200 damage when both
// sides are equal.
#include "base/log.h"
#include "battle/buff/kinds/counterattack.h"
#include "battle/buff/magicnumber.h"
#include "config/skills.h"
#include "tests/battle/arena.h"

using namespace battle;

namespace {

class Damage : public BuffTest {
  protected:
    Damage() {
        tmpl->effects[hit] = "{type=0, tmplid=900, params={type=1}}";
        MoveTo(*a, 5, 3);
        MoveTo(*x, 7, 3);
    }
    static constexpr int hit = 900;

    // Returns the damage of one strike. The effect is gone afterwards.
    double Strike(CombatSoldier& from, CombatSoldier& to) {
        to.damageTaken.reset();
        to.CreateBuff(from, hit);
        field.m_logicTimers.RunDueTimers(field.m_nCombatLogicTime);
        return to.damageTaken.value_or(0);
    }
};

}  // namespace

TEST_F(Damage, FollowsStrengthSizeAndRange) {
    EXPECT_EQ(Strike(*a, *x), 200);
    EXPECT_EQ(CountRandomDraws(), 1) << "a hit that can't miss draws once, for the damage range";
    Apply();
    EXPECT_EQ(x->count, 8);

    struct Case {
        const char* what;
        double attack, defence, count, damage;
    };
    for (const Case& c :
         {Case{"four times at most", 5000, 50, 10, 800}, Case{"a quarter at least", 1, 50, 10, 50},
          Case{"no defence", 50, 0, 10, 800}, Case{"defence weakened below nothing", 50, -8, 10, 50},
          Case{"nothing against nothing", 0, 0, 10, 200}, Case{"a reduced stack", 50, 50, 2.5, 100}}) {
        a->attributes.Set(ATTR_TYPE::ATK, c.attack);
        x->attributes.Set(ATTR_TYPE::DEF, c.defence);
        a->count = c.count;
        EXPECT_EQ(Strike(*a, *x), c.damage) << c.what;
    }
    a->count = 10;
    a->attributes.Set(ATTR_TYPE::ATK, 50);
    x->attributes.Set(ATTR_TYPE::DEF, 50);
    a->attributes.Set(ATTR_TYPE::DMGMAX, 40);
    a->m_tSPCondition.MAX_DMG = 1;
    EXPECT_EQ(Strike(*a, *x), 400) << "blessed soldiers deal their maximum damage";

    a->type = 2;  // type 2 shoots
    EXPECT_EQ(Strike(*a, *x), 400);
    MoveTo(*x, 6, 3);
    EXPECT_EQ(Strike(*a, *x), 280) << "soldiers that shoot deal less damage at close range";
}

TEST_F(Damage, MissesWhenTheTargetDodges) {
    x->attributes.Set(ATTR_TYPE::DODGE, 10000);
    tmpl->triggers[1] =
        "{tmplid=1, timing=18, type=0, maxtimes=-1, trigprobfunc=function() return 10000 end, "
        "effectlist={1}}";
    tmpl->effects[1] = "{type=3, tmplid=1, params={lifebase=-1}}";
    x->CreateBuffTrigger(*x, 1);
    EXPECT_EQ(Strike(*a, *x), 0);
    EXPECT_EQ(x->m_tSPCondition.DAZE, 1);
    Apply();
    EXPECT_EQ(x->count, 10);
}

TEST_F(Damage, CriticalHitsDealMoreAndDrainHeals) {
    tmpl->effects[1] = "{type=5, tmplid=1, params={prob=10000, times=5000, lifebase=-1}}";
    a->CreateBuff(*a, 1);
    a->attributes.Set(ATTR_TYPE::DRAIN, 5000);
    a->count = 9, x->count = 9;
    a->attributes.Set(ATTR_TYPE::DMGMIN, 20 * 10 / 9.48683298);  // 9 soldiers left of 10 count as 9.49
    a->attributes.Set(ATTR_TYPE::DMGMAX, a->attributes[ATTR_TYPE::DMGMIN]);
    EXPECT_EQ(Strike(*a, *x), 400);
    Apply();
    EXPECT_EQ(a->count, 10) << "the drain restores 200 hit points, but never more than the initial count";
    x->attributes.Set(ATTR_TYPE::CRITICAL_RISIST, 10000);
    EXPECT_LT(Strike(*a, *x), 300);
}

TEST_F(Damage, CorrectionsApplyToTheirDamageTypeAndRole) {
    auto correct = [](int id, const char* fields) {
        return base::Format("{type=8, tmplid=%d, params={lifebase=-1, %s}}", id, fields);
    };
    tmpl->effects[1] =
        correct(1, "optype='add', role=1, dmgtype=30, value=function(level) return 1000 * level end");
    tmpl->effects[2] = correct(2, "optype='add', role=1, dmgtype=31, value=function() return 5000 end");
    tmpl->effects[3] = correct(3, "optype='add', role=1, dmgtype=8, value=function() return 5000 end");
    tmpl->effects[4] =
        correct(4, "optype='multiply', role=2, dmgtype=3 - 1, value=function() return -5000 end");
    a->CreateBuff(*a, 1, 2);
    a->CreateBuff(*a, 2);
    a->CreateBuff(*a, 3);
    EXPECT_EQ(Strike(*a, *x), 240) << "the correction applies to physical hits, not to magic and skills";
    x->CreateBuff(*x, 4);
    EXPECT_EQ(Strike(*a, *x), 120);
    EXPECT_EQ(Strike(*a, *y), 240)
        << "an attacker without multipliers of its own doesn't keep the target's multiplier";

    // An attacker that has its own multipliers keeps the first target's multiplier for later targets, until
    // the effect ends. The game server does the same.
    tmpl->effects[5] = correct(5, "optype='multiply', role=1, dmgtype=30, value=function() return 0 end");
    a->CreateBuff(*a, 5);
    EXPECT_EQ(Strike(*a, *x), 120);
    EXPECT_EQ(Strike(*a, *y), 120);
}

TEST_F(Damage, TriggeredCorrectionsApplyToOneStrike) {
    tmpl->effects[1] =
        "{type=24, tmplid=1, params={optype='add', role=1, dmgtype=30, filter={race=1}, value=function() "
        "return 2000 end}}";
    tmpl->effects[2] =
        "{type=9, tmplid=2, params={optype='add', role=1, dmgtype=30, value=function(level, range) return "
        "1000 * range end}}";
    tmpl->effects[3] =
        "{type=10, tmplid=3, params={optype='add', role=1, dmgtype=30, owner=2, grouplist={204}, "
        "value=function(level, count) return 3000 * count end}}";
    tmpl->effects[4] = "{type=3, tmplid=4, group=204, params={lifebase=-1}}";
    auto trigger = [&](int effect) {
        tmpl->triggers[effect] = base::Format(
            "{tmplid=%d, timing=7, type=0, maxtimes=1, trigprobfunc=function() return 10000 end, "
            "effectlist={%d}}",
            effect, effect);
        a->CreateBuffTrigger(*a, effect);
    };
    trigger(1);
    EXPECT_EQ(Strike(*a, *x), 240) << "the effect applies to targets of race 1";
    trigger(1);
    EXPECT_EQ(Strike(*a, *y), 200) << "the effect doesn't apply to targets of race 2";
    trigger(2);
    EXPECT_EQ(Strike(*a, *x), 240) << "two hexes of distance add 20 percent";
    trigger(3);
    EXPECT_EQ(Strike(*a, *x), 200);
    x->CreateBuff(*a, 4);
    trigger(3);
    EXPECT_EQ(Strike(*a, *x), 260);

    const int errors = base::ErrorCount();
    EXPECT_TRUE(a->CreateBuff(*a, 2));
    EXPECT_EQ(base::ErrorCount(), errors + 1)
        << "without an enemy, outside of a strike, the effect reports an error";
}

TEST_F(Damage, SurvivorsNextToTheirAttackerStrikeBack) {
    tmpl->effects[1] =
        "{type=6, tmplid=1, params={prob=500, probFunc=function(level) return 10000 * level end, times=5000, "
        "lifebase=-1}}";
    x->CreateBuff(*x, 1);
    Strike(*a, *x);
    EXPECT_TRUE(x->counterAtkTargets.empty()) << "no counterattack at a distance of two hexes";
    MoveTo(*x, 6, 3);
    Strike(*a, *x);
    ASSERT_EQ(x->counterAtkTargets.size(), 1u);
    EXPECT_EQ(x->counterAtkTargets[0].target, a);
    EXPECT_EQ(x->counterAtkTargets[0].times, 5000);
    x->count = 1;
    Strike(*a, *x);
    EXPECT_EQ(x->counterAtkTargets.size(), 1u) << "soldiers that won't survive earn no counterattack";

    SkillTmpl skill(script::Evaluate("{id=1, usage={type=1}}", "skill").AsTable());
    x->count = 10;
    CombatSkill attack(std::make_shared<SkillTmpl>(std::move(skill)), *x, 1);
    EXPECT_TRUE(CounterAtk(attack, *a, 5000));
    EXPECT_EQ(a->damageTaken, 300);
    EXPECT_FALSE(CounterAtk(attack, *hero, 0));
}

TEST_F(Damage, MagicDamageComparesTheHeroes) {
    tmpl->effects[1] =
        "{type=16, tmplid=1, params={type=1, attrtype='magic', value=function(level, magic, num, owner, "
        "defmagic, "
        "herolevel, grow, num2, source) return num * num2 * grow * magic / defmagic * level end}}";
    auto cast = [&] {
        x->CreateBuff(*hero, 1, 2);
        LogicTime(0);
        return *x->damageTaken;
    };
    EXPECT_EQ(cast(), 50 * 32 * 2);
    hero->attributes.Set(ATTR_TYPE::MAG, 100);
    EXPECT_EQ(cast(), 50 * 32 * 4);
    enemyHero->attributes.Set(ATTR_TYPE::MAG, 0);
    EXPECT_EQ(cast(), 1) << "infinite damage is replaced by 1";
    EXPECT_FALSE(a->CreateBuff(*x, 1)->damage) << "only heroes deal magic damage";

    // Each stack of the listed races on the target's side raises the damage. `valuestackmax` limits the
    // number of counted stacks; 0 means no limit.
    tmpl->effects[2] =
        "{type=16, tmplid=2, params={type=1, attrtype='magic', value=function() return 100 end, racelist={1, "
        "2}, valuestackmax=%d, extraracefactor=1000}}";
    tmpl->effects[3] = base::Format(tmpl->effects[2], 0),
    tmpl->effects[4] = base::Format(tmpl->effects[2], 1);
    x->CreateBuff(*hero, 3);
    EXPECT_EQ(x->damageTaken, 120);
    LogicTime(0);
    x->CreateBuff(*hero, 4);
    EXPECT_EQ(x->damageTaken, 110);
}

TEST_F(Damage, MagicNumbersRiseByLevelAndFollowTheirCorrections) {
    for (const auto& [level, number] : {std::pair(0.0, 0),
                                        {1, 50},
                                        {2.5, 0},
                                        {15, 64},
                                        {42, 118},
                                        {43, 122},
                                        {66, 286},
                                        {90, 910},
                                        {100, 1510},
                                        {101, 0}})
        EXPECT_EQ(GetNum(level), number) << level;
    tmpl->effects[1] = "{type=16, tmplid=1, params={type=1}}";
    BuffEffect effect(tmpl->GetEffectTmpl(1), 1, *x, *hero);
    for (const auto& [level, number] : {std::pair(1.0, 32), {36, 452}, {78, 1208}, {100, 1736}, {101, 0}})
        EXPECT_EQ(GetNum2(level, effect, *hero, *x), number) << level;
    tmpl->effects[2] =
        "{type=8, tmplid=2, params={optype='custom', opcustomtype='MagicNumber_Mul', role=1, dmgtype=3, "
        "value=function() return 5000 end, lifebase=-1}}";
    tmpl->effects[3] =
        "{type=8, tmplid=3, params={optype='custom', opcustomtype='MagicNumber_Abs', role=1, dmgtype=31, "
        "value=function() return 20 end, lifebase=-1}}";
    tmpl->effects[4] =
        "{type=8, tmplid=4, params={optype='custom', opcustomtype='MagicNumber_Abs', role=1, dmgtype=5, "
        "value=function() return 99 end, lifebase=-1}}";
    for (int id : {2, 3, 4}) hero->CreateBuff(*hero, id);
    EXPECT_EQ(GetNum2(36, effect, *hero, *x), 452 * 1.5 + 20);
}

TEST_F(Damage, RepeatedDamageIsSavedAndDecayPreventsHealing) {
    tmpl->effects[1] =
        "{type=12, tmplid=1, params={type=8, stack=3, lifebase=-1, value=function(level, damage, count, "
        "owner, saved) return saved.damage * 0.2 end}}";
    tmpl->effects[2] =
        "{type=13, tmplid=2, params={type=100, stack=3, lifebase=-1, value=function(level, damage, count, "
        "owner) return -0.1 * owner.count * owner.attributes.hp end}}";
    const script::Table saved = script::Table::New({{"damage", 1000}});
    x->CreateBuff(*a, 1, 1, saved);
    Apply();
    EXPECT_EQ(x->count, 8);
    x->CreateBuff(*a, 1, 1);
    Apply();
    EXPECT_EQ(x->count, 6) << "the saved damage is used again, not calculated anew";
    x->CreateBuff(*a, 2);
    Apply();
    EXPECT_EQ(x->hp, 60);
    x->m_tSPCondition.DECAY = 1;
    x->CreateBuff(*a, 2);
    Apply();
    EXPECT_EQ(x->hp, 60);
}

TEST_F(Damage, EffectsKillHealAndReflect) {
    tmpl->effects[1] =
        "{type=14, tmplid=1, params={value=function(level, count, initcount) return initcount * 0.2 end}}";
    tmpl->effects[2] = "{type=44, tmplid=2, params={value=function() return 99 end}}";
    tmpl->effects[3] =
        "{type=45, tmplid=3, params={value=function(level, soldiers, survive, random) return random(1, 1) + "
        "soldiers / 10 end}}";
    tmpl->effects[4] = "{type=28, tmplid=4, params={percent=5000}}";
    tmpl->effects[5] = "{type=27, tmplid=5, params={reflectType=2, range=1, percent=5000}}";
    x->CreateBuff(*a, 1);
    Apply();
    EXPECT_EQ(x->count, 8);
    y->CreateBuff(*a, 2);
    Apply();
    EXPECT_EQ(y->initCount, 1);
    EXPECT_EQ(y->count, 1) << "one soldier always remains";
    b->CreateBuff(*x, 3);
    Apply();
    EXPECT_EQ(b->count, 10 - 1 - 20 / 10)
        << "the effect kills one soldier and a tenth of the 20 enemies in its formula";
    a->damageDealt = 400;
    a->CreateBuff(*a, 4);
    Apply();
    EXPECT_EQ(b->count, 7) << "healing stops at what is left of the initial count";
    a->damageTaken = 100;
    a->enemy = x;
    x->hp = 80;
    MoveTo(*x, 6, 3);
    a->CreateBuff(*x, 5);
    Apply();
    EXPECT_EQ(x->hp, 81) << "a reflection always heals one hit point, whatever the damage was";
}
