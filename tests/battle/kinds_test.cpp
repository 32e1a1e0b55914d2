// Effects that change attributes, arm triggers, and mark, move, summon or revive units.
#include "config/skills.h"
#include "tests/battle/arena.h"

using namespace battle;

using EffectKinds = BuffTest;

TEST_F(EffectKinds, AttributeChangesFollowTheLevelAndAreTakenBack) {
    tmpl->effects[1] =
        "{type=1, tmplid=1, params={stack=1, lifebase=100, attrtype='attack', operate='absolute', "
        "value=function(level) return 10 * level end}}";
    tmpl->effects[2] =
        "{type=1, tmplid=2, params={stack=1, lifebase=100, attrtype='hp', operate='percent', "
        "value=function(level) return 2000 * level end, valuestackmax=1}}";
    tmpl->effects[3] =
        "{type=1, tmplid=3, params={lifebase=100, attrtype='hp', operate='absolute', value=function() return "
        "0 end, addattrtype=1, addattrlist={"
        "{attrtype='dmgMin', operate='absolute', value=function() return 5 end},"
        "{attrtype='dmgMax', operate='percent', racelist={1}, value=function() return 0 end, "
        "extravalue=function(own, other, amount, level) return 10000 * amount end}}}}";
    a->CreateBuff(*x, 1, 1);
    a->CreateBuff(*x, 1, 2);
    EXPECT_EQ(a->attributes[ATTR_TYPE::ATK], 50 + 30);
    a->CreateBuff(*x, 2);
    EXPECT_EQ(a->hp, 120) << "the top soldier's hit points rise to the new maximum";
    a->CreateBuff(*x, 2);
    EXPECT_EQ(a->hp, 140);
    a->CreateBuff(*x, 2);
    EXPECT_EQ(a->hp, 140) << "the third application adds nothing";
    a->CreateBuff(*x, 3);
    EXPECT_EQ(a->attributes[ATTR_TYPE::DMGMIN], 25);
    EXPECT_EQ(a->attributes[ATTR_TYPE::DMGMAX], 40)
        << "the formula counts one stack of race 1 on the owner's side";
    LogicTime(100);
    EXPECT_EQ(a->attributes[ATTR_TYPE::ATK], 50);
    EXPECT_EQ(a->attributes[ATTR_TYPE::DMGMAX], 20);
    EXPECT_EQ(a->attributes[ATTR_TYPE::HP], 80)
        << "the end of the effect takes back the value of its last level";

    tmpl->effects[4] =
        "{type=1, tmplid=4, params={stack=1, lifebase=100, attrtype='attack', operate='absolute', "
        "value=function(level, attacker) return 0.2 * attacker.attributes.attack end}}";
    a->CreateBuff(*a, 4);
    a->CreateBuff(*a, 4);
    EXPECT_EQ(a->attributes[ATTR_TYPE::ATK], 62)
        << "the second application's formula includes the first one's bonus";
    LogicTime(200);
    EXPECT_NEAR(a->attributes[ATTR_TYPE::ATK], 49.6, 1e-9);
}

TEST_F(EffectKinds, ParametersFlagsAndChancesSumUp) {
    tmpl->effects[1] =
        "{type=22, tmplid=1, params={lifebase=100, name='SKILL_PROB', value=function(level) return 500 * "
        "level end}}";
    tmpl->effects[2] = "{type=31, tmplid=2, params={lifebase=100, refKey='NO_SKILL'}}";
    tmpl->effects[3] = "{type=31, tmplid=3, params={lifebase=200, refKey='NO_SKILL'}}";
    tmpl->effects[4] =
        "{type=4, tmplid=4, params={lifebase=100, prob=function(level) return 100 * level end, times=9000}}";
    tmpl->effects[5] =
        "{type=42, tmplid=5, params={lifebase=100, prob=500, skillid=7, probFunc=function(level) return 300 "
        "end}}";
    tmpl->effects[6] = "{type=42, tmplid=6, params={lifebase=200, prob=50}}";
    tmpl->effects[7] =
        "{type=34, tmplid=7, params={lifebase=100, grouplist={5}, time=2000, operate='absolute'}}";
    for (int id = 1; id <= 7; ++id) a->CreateBuff(*x, id, 2);
    EXPECT_EQ(a->GetSPParam(SP_PARAMS::SKILL_PROB), 1000);
    EXPECT_TRUE(a->IsSPParamRef(SP_PARAMS_REF::NO_SKILL));
    EXPECT_EQ(a->m_tSPCondition.STREAK->byKey[1].prob, 200);
    EXPECT_EQ(a->m_tSPCondition.PURSUIT->prob, 350);
    EXPECT_EQ(a->m_tSPCondition.PURSUIT->skillid, 7);
    EXPECT_EQ(a->AddedGroupTime(5), 2000);
    LogicTime(100);
    EXPECT_EQ(a->GetSPParam(SP_PARAMS::SKILL_PROB), 0);
    EXPECT_TRUE(a->IsSPParamRef(SP_PARAMS_REF::NO_SKILL)) << "the flag stays while another effect sets it";
    EXPECT_EQ(a->m_tSPCondition.PURSUIT->prob, 50);
    EXPECT_EQ(a->m_tSPCondition.PURSUIT->skillid, 0);
    EXPECT_EQ(a->AddedGroupTime(5), 0);
    LogicTime(200);
    EXPECT_FALSE(a->IsSPParamRef(SP_PARAMS_REF::NO_SKILL));
    EXPECT_FALSE(hero->CreateBuff(*x, 404));
}

TEST_F(EffectKinds, TriggersAreArmedOnUnitsThatPassTheFilters) {
    tmpl->triggers[1] = "{tmplid=1, timing=5, type=0, maxtimes=-1, effectlist={}}";
    auto armed = [&](const std::string& fields) {
        ++lastId;
        tmpl->effects[lastId] = base::Format(
            "{type=2, tmplid=%d, params={triggerid=1, lifebase=100, control=1, %s}}", lastId, fields);
        ClearLog();
        a->CreateBuff(*x, lastId);
        std::string names;
        for (const auto& [unit, name] : std::initializer_list<std::pair<BuffOwner*, char>>{
                 {a, 'a'}, {b, 'b'}, {x, 'x'}, {y, 'y'}, {hero, 'h'}, {enemyHero, 'e'}})
            if (!unit->Triggers().empty()) names += name;
        LogicTime(field.m_nCombatLogicTime + 100);
        EXPECT_TRUE(a->Triggers().empty() && y->Triggers().empty())
            << "triggers end with the effect that controls them";
        return names;
    };
    EXPECT_EQ(armed("type=0"), "a");
    EXPECT_EQ(armed("type=1"), "") << "there is no enemy outside of a strike";
    EXPECT_EQ(armed("type=2, unittype=3"), "abxyhe");
    EXPECT_EQ(armed("type=2, unittype=1, team=1"), "ab");
    EXPECT_EQ(armed("type=2, unittype=3, team=2"), "xye");
    EXPECT_EQ(armed("type=2, unittype=3, race=2"), "by") << "heroes have no race";
    EXPECT_EQ(armed("type=2, unittype=1, unitlv=function(unit, level) return unit > level end"), "");
    MoveTo(*b, 3, 3), MoveTo(*x, 5, 3), MoveTo(*y, 9, 3), MoveTo(*a, 4, 3);
    EXPECT_EQ(armed("type=2, unittype=1, range=1"), "abx");
    armed("type=2, unittype=1, targetnum=2");
    EXPECT_EQ(CountRandomDraws(), 4) << "two draws when the effect begins, two when it ends";
    EXPECT_EQ(armed("type=2, unittype=1, targetnum=9"), "abxy");
}

TEST_F(EffectKinds, SavedParametersReachTheEffects) {
    tmpl->effects[1] =
        "{type=2, tmplid=1, params={type=0, triggerid=1, saveParams={damage=function(owner, source) return "
        "owner.damageTaken or 0 end}}}";
    tmpl->triggers[1] =
        "{tmplid=1, timing=2, type=0, maxtimes=-1, trigprobfunc=function() return 10000 end, effectlist={2}}";
    tmpl->effects[2] =
        "{type=12, tmplid=2, params={type=8, value=function(level, damage, count, owner, saved) return "
        "saved.damage end}}";
    a->damageTaken = 250;
    a->CreateBuff(*x, 1);
    Apply();
    EXPECT_EQ(a->count, 8);
    EXPECT_EQ(a->hp, 50);
}

TEST_F(EffectKinds, JumpsArmTriggersOfNearbyFriends) {
    tmpl->triggers[1] = "{tmplid=1, timing=5, type=0, maxtimes=-1, effectlist={}}";
    tmpl->effects[1] = "{type=7, tmplid=1, params={distance=2, number=3, triggerid=1}}";
    MoveTo(*a, 4, 3), MoveTo(*b, 6, 3), MoveTo(*x, 5, 3);
    a->CreateBuff(*x, 1);
    EXPECT_EQ(b->Triggers().size(), 1u);
    EXPECT_TRUE(a->Triggers().empty() && x->Triggers().empty());
    EXPECT_EQ(CountRandomDraws(), 1);
}

TEST_F(EffectKinds, StacksArePushedAndPulled) {
    tmpl->effects[1] = "{type=32, tmplid=1, params={power=2}}";
    tmpl->effects[2] = "{type=48, tmplid=2, params={}}";
    auto apart = [&] { return hex_distance(a->tile->m_tCoord, x->tile->m_tCoord); };
    MoveTo(*a, 4, 3), MoveTo(*x, 5, 3), MoveTo(*b, 0, 0), MoveTo(*y, 12, 1);
    x->CreateBuff(*a, 1);
    EXPECT_GT(apart(), 1);
    MoveTo(*x, 9, 3);
    LogicTime(0);
    x->CreateBuff(*a, 2);
    EXPECT_EQ(apart(), 1);
    EXPECT_EQ(x->tile->m_tSoldier, x);
    LogicTime(0);
    EXPECT_FALSE(x->CreateBuff(*a, 2)->Trig(TRIG_TYPE::EFFECT))
        << "a unit next to the source can't be pulled closer";
}

TEST_F(EffectKinds, SummonsHaveAPlaceAndALimit) {
    tmpl->effects[1] =
        "{type=30, tmplid=1, params={templatelist={0}, initPos=3, countFunc=function(level, owner) return "
        "owner.initCount / 2 end,"
        "addattrlist={{attrtype='hp', operate='percent', value=function() return 500 end}}}}";
    tmpl->effects[2] =
        "{type=30, tmplid=2, params={templatelist={7}, initPos=1, sumTimes=1, countFunc=function() return 3 "
        "end}}";
    auto& team = field.GetTeam(false)->m_tSoldiers;
    a->CreateBuff(*a, 1);
    ASSERT_EQ(team.size(), 3u);
    const CombatSoldier& clone = *team[2];
    EXPECT_EQ(clone.tmplid, a->tmplid);
    EXPECT_EQ(clone.count, 5);
    EXPECT_EQ(clone.hp, 5);
    EXPECT_EQ(hex_distance(clone.tile->m_tCoord, a->tile->m_tCoord), 1);
    for (int i = 0; i < 3; ++i) {
        LogicTime(0);
        x->CreateBuff(*a, 2);  // the summoned unit joins the source's side
    }
    EXPECT_EQ(team.size(), 4u) << "the effect keeps one summoned group at a time";
    for (int i = 0; i < 9; ++i) {
        LogicTime(0);
        a->CreateBuff(*a, 1);
    }
    EXPECT_EQ(team.size(), 7u) << "a side has five living summons at most";
}

TEST_F(EffectKinds, LifetimesOfEffectsCanBeChanged) {
    tmpl->effects[1] = "{type=33, tmplid=1, params={team=2, grouplist={5}, time=-3000}}";
    tmpl->effects[2] = "{type=3, tmplid=2, group=5, params={lifebase=4000}}";
    tmpl->effects[3] = "{type=3, tmplid=3, group=6, params={lifebase=4000}}";
    for (int id : {2, 3}) x->CreateBuff(*x, id), a->CreateBuff(*x, id);
    a->CreateBuff(*a, 1);
    LogicTime(1000);
    EXPECT_FALSE(x->GetBuff(2));
    EXPECT_TRUE(x->GetBuff(3));
    EXPECT_TRUE(a->GetBuff(2));
}

TEST_F(EffectKinds, MarksAttractByTypeAndDistance) {
    tmpl->effects[1] = "{type=26, tmplid=1, group=5, params={soldierType={1, 2}, markRange=3, lifebase=100}}";
    x->CreateBuff(*a, 1);
    const Marks& marks = x->m_tSPCondition.MARKED;
    EXPECT_TRUE(marks.Attracts(2, 3, {}));
    EXPECT_FALSE(marks.Attracts(2, 4, {}));
    EXPECT_FALSE(marks.Attracts(3, 1, {}));
    EXPECT_FALSE(marks.Attracts(2, 3, Immunity{{{5, 1}}, 0}));
    LogicTime(100);
    EXPECT_FALSE(marks.Attracts(2, 3, {}));
}

TEST_F(EffectKinds, ExtendedEffectListsSelectTheirTargets) {
    tmpl->effects[1] = "{type=3, tmplid=1, params={lifebase=-1}}";
    tmpl->triggers[1] = "{tmplid=1, timing=5, type=0, maxtimes=-1, effectlist={}}";
    const std::vector<ExBuff> list =
        ExBuff::List(script::Evaluate("{{target=3, filter=function(owner, unit) return unit.isDefend end, "
                                      "tmpl={{tag='buff', id=1}, {tag='trigger', id=1}}},"
                                      " {target=function(owner) return nil end, tmpl={{tag='buff', id=1}}},"
                                      " {tmpl={{tag='buff', id=1}}}}",
                                      "list")
                         .AsTable(),
                     "list");
    a->ExCreate(*a, list, 1);
    EXPECT_TRUE(x->GetBuff(1) && y->GetBuff(1) && a->GetBuff(1));
    EXPECT_FALSE(b->GetBuff(1));
    EXPECT_EQ(enemyHero->Triggers().size(), 1u);
    EXPECT_TRUE(hero->Triggers().empty());
}

TEST_F(EffectKinds, DeadUnitsReviveUnlessTheyDecay) {
    auto arm = [&](BuffOwner& unit, int id, int timing) {
        tmpl->triggers[id] = base::Format(
            "{tmplid=%d, timing=%d, type=0, maxtimes=-1, trigprobfunc=function() return 10000 end, "
            "effectlist={%d}}",
            id, timing, id);
        unit.CreateBuffTrigger(unit, id);
    };
    auto kill = [&](CombatSoldier& soldier) {
        soldier.Damage(-1e6);
        Apply();
    };
    tmpl->effects[1] =
        "{type=36, tmplid=1, params={value=function(level, count, initCount) return 0.5 * initCount end}}";
    tmpl->effects[2] = "{type=46, tmplid=2, params={value=function() return 1 end}}";
    tmpl->effects[3] = "{type=23, tmplid=3, params={percent=5000}}";
    arm(*a, 1, 22);
    kill(*a);
    EXPECT_EQ(a->Status(), UNIT_STATUS::DYING);
    field.m_combatTimers.RunDueTimers(field.m_nCombatTime += 2000);
    Apply();
    EXPECT_TRUE(a->Alive());
    EXPECT_EQ(a->count, 5);

    arm(*b, 2, 15);
    const HexTile* fell = b->tile;
    kill(*b);
    Apply();
    EXPECT_EQ(b->count, 1);
    EXPECT_EQ(b->tile, fell);
    b->m_tSPCondition.DECAY = 1;
    kill(*b);
    Apply();
    EXPECT_TRUE(b->IsDead());

    kill(*x);
    Apply();
    ASSERT_TRUE(x->IsDead());
    x->CreateBuff(*a, 3);
    const CombatSoldier& risen = *field.GetTeam(false)->m_tSoldiers.back();
    EXPECT_TRUE(risen.isSummon) << "the risen stack fights for the other side";
    EXPECT_EQ(risen.count, 5);
    EXPECT_TRUE(x->IsDead());
}

TEST_F(EffectKinds, EffectsCanResetAndCastSkills) {
    auto skill = [&](int id, const char* fields) {
        const std::string text = base::Format(
            "{id=%d, anilength=1000, hitdelay=500, range=30, prereq={type=1}, target={type=1}, %s}", id,
            fields);
        return tables->skills[id] = std::make_shared<SkillTmpl>(script::Evaluate(text, "skill").AsTable());
    };
    a->skills = {CombatSkill::Create(skill(1, "usage={type=1}"), *a, 1),
                 CombatSkill::Create(skill(2, "usage={type=2}, bufflist={2}"), *a, 1)};
    tmpl->effects[1] = "{type=37, tmplid=1, params={type=2, coldtime=3000}}";
    tmpl->effects[2] = "{type=3, tmplid=2, params={lifebase=-1}}";
    tmpl->effects[3] = "{type=49, tmplid=3, params={skillId=2}}";
    a->CreateBuff(*x, 1);
    EXPECT_EQ(a->skills[0]->m_nCold, 0);
    EXPECT_EQ(a->skills[1]->m_nCold, 3000);
    a->CreateBuff(*x, 3);
    field.m_combatTimers.RunDueTimers(field.m_nCombatTime += 499);
    EXPECT_EQ(x->m_tSPCondition.DAZE + y->m_tSPCondition.DAZE, 0);
    field.m_combatTimers.RunDueTimers(field.m_nCombatTime += 501);
    EXPECT_EQ(x->m_tSPCondition.DAZE + y->m_tSPCondition.DAZE, 1) << "the skill hits the nearest enemy";
}
