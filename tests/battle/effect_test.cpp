#include "tests/battle/arena.h"

using namespace battle;

using BuffEffects = BuffTest;

TEST_F(BuffEffects, ASecondApplicationFollowsTheStackRule) {
    // Each effect is applied at level 2, then twice at level 3 while it is still active.
    struct Case {
        const char* stack;
        double second, third;
    };
    int id = 1;
    for (const Case& c : {Case{"", 2, 2}, {"stack=1,", 5, 8}, {"stack=2,", 3, 3}, {"stack=3,", 3, 3}}) {
        ++id;
        tmpl->effects[id] = base::Format("{type=3, tmplid=%d, params={%s lifebase=-1}}", id, c.stack);
        a->CreateBuff(*x, id, 2);
        a->CreateBuff(*y, id, 3);
        EXPECT_EQ(a->GetBuff(id)->m_nLevel, c.second) << c.stack;
        EXPECT_EQ(a->GetBuff(id)->m_tSource, *c.stack ? y : x) << c.stack;
        a->CreateBuff(*x, id, 3);
        EXPECT_EQ(a->GetBuff(id)->m_nLevel, c.third) << c.stack;
    }

    tmpl->effects[90] = "{type=3, tmplid=90, params={stack=0, lifebase=-1}}";  // an unknown stack rule
    const int before = a->m_tSPCondition.DAZE;
    a->CreateBuff(*x, 90, 2);
    a->CreateBuff(*y, 90, 3);
    EXPECT_EQ(a->GetBuff(90)->m_nLevel, 2);
    EXPECT_EQ(a->m_tSPCondition.DAZE, before + 2) << "the second application acts, too";
}

TEST_F(BuffEffects, LifetimesGrowWithTheLevelAndAreNeverShortened) {
    tmpl->effects[1] = "{type=3, tmplid=1, group=5, params={stack=1, lifebase=1000, lifegrowth=500}}";
    tmpl->effects[2] = "{type=3, tmplid=2, group=5, params={lifebase=-1}}";
    a->CreateBuff(*x, 1, 4);  // ends at 3000
    LogicTime(500);
    a->CreateBuff(*x, 1, 1);  // would end at 2000
    a->CreateBuff(*x, 2, 1);
    LogicTime(2999);
    EXPECT_TRUE(a->GetBuff(1));
    LogicTime(3000);
    EXPECT_FALSE(a->GetBuff(1));
    EXPECT_EQ(a->m_tSPCondition.DAZE, 2) << "the effect was applied twice and has ended once";
    LogicTime(1e9);
    EXPECT_TRUE(a->GetBuff(2)) << "an endless effect stays";

    // The parameter "BUFF_GROUP_TIME_5" extends effects of group 5 that are applied after it was set. It also
    // gives endless effects an end.
    b->m_tSPCondition.SP_PARAMS.FindOrAdd("BUFF_GROUP_TIME_5") = 2000;
    b->CreateBuff(*x, 2, 1);
    LogicTime(1e9 + 1998);
    EXPECT_TRUE(b->GetBuff(2));
    LogicTime(1e9 + 1999);
    EXPECT_FALSE(b->GetBuff(2));
}

TEST_F(BuffEffects, FaultyTemplatesDoNoHarm) {
    tmpl->effects[1] = "{type=3, tmplid=1, params={ownertype=2}}";
    tmpl->effects[2] = "{type=77, tmplid=2, params={lifebase=-1}}";
    tmpl->effects[3] = "{type=3, tmplid=9, params={lifebase=-1}}";
    tmpl->effects[4] = "{type=2, tmplid=4, params={type=0, triggerid=4}}";
    tmpl->triggers[4] =
        "{tmplid=4, timing=2, type=0, maxtimes=-1, trigprobfunc=function() return 10000 end, effectlist={4}}";
    EXPECT_FALSE(a->CreateBuff(*x, 404)) << "an effect without a template isn't created";
    EXPECT_EQ(Logged("buff tmpl 404 not exist"), 1);
    EXPECT_FALSE(a->CreateBuff(*x, 1)) << "soldiers can't hold an effect for heroes";
    EXPECT_TRUE(a->CreateBuff(*x, 2)) << "an effect of an unknown type is held, but does nothing";
    a->CreateBuff(*x, 3);
    EXPECT_TRUE(a->GetBuff(9)) << "an effect is held under the id in its template";
    a->CreateBuff(*x, 4);  // arms a trigger that creates the effect again, endlessly
    EXPECT_EQ(Logged("buff tmpl 4 makes itself without end"), 1);
    ClearLog();
    tmpl->effects[5] = "{type=2, tmplid=5, params={type=0, triggerid=5}}";
    tmpl->triggers[5] =
        "{tmplid=5, timing=2, type=0, maxtimes=-1, trigprobfunc=function() return 10000 end, effectlist={5, 5, 5}}";
    a->CreateBuff(*x, 5);  // each effect creates three more
    EXPECT_GT(Logged("buff tmpl 5 makes itself without end"), 0);
    EXPECT_LT(Logged("create buff owner"), 20000);
}

TEST_F(BuffEffects, ImmunityIsDrawnForEveryEffectAndProtectsFromItsGroups) {
    tmpl->effects[1] = "{type=15, tmplid=1, params={grouplist={5}, prob=10000, lifebase=1000}}";
    tmpl->effects[2] = "{type=3, tmplid=2, group=5, params={lifebase=-1}}";
    tmpl->effects[3] = "{type=3, tmplid=3, group=6, params={lifebase=-1}}";
    a->CreateBuff(*a, 1);
    ClearLog();
    EXPECT_FALSE(a->CreateBuff(*x, 2));
    EXPECT_TRUE(a->CreateBuff(*x, 3));
    EXPECT_EQ(CountRandomDraws(), 2);
    LogicTime(1000);
    EXPECT_TRUE(a->CreateBuff(*x, 2));
}

TEST_F(BuffEffects, DeathEndsAllEffectsButDecay) {
    tmpl->effects[1] = "{type=38, tmplid=1, params={lifebase=3000}}";
    tmpl->effects[2] =
        "{type=1, tmplid=2, params={attrtype='attack', operate='absolute', value=function() return 7 end, "
        "lifebase=-1}}";
    a->CreateBuff(*x, 2);
    a->CreateBuff(*x, 1);
    EXPECT_EQ(a->attributes[ATTR_TYPE::ATK], 57);
    a->ClearBuffs();
    EXPECT_EQ(a->attributes[ATTR_TYPE::ATK], 50);
    EXPECT_EQ(a->Buffs().size(), 1u);
    EXPECT_EQ(a->m_tSPCondition.DECAY, 1);
    LogicTime(3000);
    EXPECT_EQ(a->m_tSPCondition.DECAY, 0);
    EXPECT_TRUE(a->Buffs().empty());
}
