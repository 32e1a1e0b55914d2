#include "tests/battle/arena.h"

using namespace battle;

namespace {

// Triggers that create effect 1 each time they fire.
class BuffTriggers : public BuffTest {
  protected:
    BuffTriggers() { tmpl->effects[1] = "{type=22, tmplid=1, params={name='fired', value=1}}"; }
    void Trigger(int id, const std::string& fields) {
        tmpl->triggers[id] =
            "{type=0, maxtimes=-1, delay=0, params={}, effectlist={1}, "
            "trigprobfunc=function(level) return 10000 end, tmplid=" +
            std::to_string(id) + ", " + fields + "}";
    }
    // Returns how often the triggers have fired. Effect 1 ends at once and takes its change back, so only the
    // log shows it.
    long Fired() { return Logged("create buff owner:"); }
};

}  // namespace

TEST_F(BuffTriggers, FireUpToTheirLimit) {
    Trigger(1, "timing=5, maxtimes=2, group=9");
    Trigger(2, "timing=5, maxtimes=0");
    a->CreateBuffTrigger(*x, 1);
    a->CreateBuffTrigger(*x, 2);
    for (int i = 0; i < 4; ++i) a->CheckTrigger(TRIG_TIMING::BEFORE_HIT);
    EXPECT_EQ(Fired(), 2);
    EXPECT_EQ(CountRandomDraws(), 2) << "a trigger that can't fire draws no random number";
    EXPECT_EQ(Logged("remove trigger:1"), 1);
    EXPECT_EQ(a->Triggers().size(), 1u);

    a->m_tSPCondition.SP_PARAMS.FindOrAdd("BUFF_GROUP_TIME_9") = 3;
    a->CreateBuffTrigger(*x, 1);
    for (int i = 0; i < 9; ++i) a->CheckTrigger(TRIG_TIMING::BEFORE_HIT);
    EXPECT_EQ(Fired(), 2 + 5);
}

TEST_F(BuffTriggers, FollowTheirDelayCooldownAndLifetime) {
    Trigger(1, "timing=5, delay=100, inverval=50, lasttimefunc=function(level) return 100 + level * 100 end");
    LogicTime(500);
    a->CreateBuffTrigger(*x, 1, 1);
    auto firesAt = [&](double time) {
        LogicTime(time);
        const long before = Fired();
        a->CheckTrigger(TRIG_TIMING::BEFORE_HIT);
        return Fired() > before;
    };
    EXPECT_FALSE(firesAt(599));
    EXPECT_TRUE(firesAt(600));
    EXPECT_FALSE(firesAt(649));
    EXPECT_TRUE(firesAt(650));
    EXPECT_FALSE(firesAt(700)) << "the trigger has ended";
    EXPECT_TRUE(a->Triggers().empty());
}

TEST_F(BuffTriggers, CheckPeriodically) {
    Trigger(1, "timing=1, delay=60000, update_interval=10000");
    Trigger(2, "timing=1, inverval=1000, lasttimefunc=function() return 5000 end, maxtimes=5");
    Trigger(3, "timing=2");
    a->CreateBuffTrigger(*x, 1);
    for (int time = 0; time <= 59999; time += 33) LogicTime(time);
    EXPECT_EQ(Fired(), 0);
    LogicTime(80000);
    EXPECT_EQ(Fired(), 3)
        << "the trigger fires at 60, 70 and 80 s, since a late check makes up for the missed ones";
    ClearLog();
    b->CreateBuffTrigger(*x, 2);
    for (int time = 80000; time <= 90000; time += 100) LogicTime(time);
    EXPECT_EQ(Fired() - 1, 5) << "the second trigger fires five times in five seconds, the first one once";
    ClearLog();
    b->CreateBuffTrigger(*x, 3);
    EXPECT_EQ(Fired(), 1) << "the trigger fires at once when it is armed";
}

TEST_F(BuffTriggers, CheckTheirConditionBeforeDrawing) {
    tmpl->effects[2] = "{type=3, tmplid=2, group=204, params={lifebase=-1}}";
    Trigger(1, "timing=5, type=1, params={grouplist={203, 204}, buffnum=2}");
    Trigger(2, "timing=5, type=4, params={grouplist={204}, buffnum=1}");
    Trigger(3,
            "timing=5, type=5, params={compareFunc=function(own, enemy) return own.attributes.magic > "
            "enemy.attributes.magic end}");
    Trigger(4, "timing=5, type=7, params={racelist={2, 8}}");
    Trigger(5, "timing=5, type=99");
    Trigger(6, "timing=6, group=203");
    auto fires = [&](int id) {
        const TriggerPtr trigger = a->CreateBuffTrigger(*x, id);
        ClearLog();
        a->CheckTrigger(TRIG_TIMING::BEFORE_HIT);
        a->RemoveTrigger(*trigger);
        EXPECT_EQ(CountRandomDraws(), Fired()) << id;
        return Fired() > 0;
    };
    EXPECT_FALSE(fires(1));
    a->CreateBuff(*x, 2);
    EXPECT_FALSE(fires(1));
    a->CreateBuffTrigger(*x, 6);
    EXPECT_TRUE(fires(1)) << "effects and triggers of both groups count for the condition";
    EXPECT_FALSE(fires(2)) << "there is no enemy outside of a strike";
    x->CreateBuff(*x, 2);
    a->enemy = x;
    EXPECT_TRUE(fires(2));
    EXPECT_FALSE(fires(3)) << "heroes with equal magic don't meet the condition";
    hero->attributes.Set(ATTR_TYPE::MAG, 51);
    EXPECT_TRUE(fires(3));
    EXPECT_TRUE(fires(4));
    EXPECT_FALSE(fires(5));
}

TEST_F(BuffTriggers, TriggersAddedDuringACheckWaitForTheNext) {
    tmpl->effects[2] = "{type=2, tmplid=2, params={type=0, triggerid=2}}";
    tmpl->effects[3] = "{type=11, tmplid=3, params={grouplist={7}, buffnum=9}}";
    tmpl->effects[4] = "{type=3, tmplid=4, params={lifebase=-1}}";
    Trigger(1, "timing=5, effectlist={2}");
    Trigger(2, "timing=5, group=7, rmeffect=true, effectlist={4}");
    Trigger(3, "timing=5, effectlist={3}");
    a->CreateBuffTrigger(*x, 1);
    a->CheckTrigger(TRIG_TIMING::BEFORE_HIT);
    EXPECT_FALSE(a->GetBuff(4)) << "a trigger that is armed during a check waits for the next check";
    a->CheckTrigger(TRIG_TIMING::BEFORE_HIT);
    EXPECT_EQ(a->m_tSPCondition.DAZE, 1);
    a->CreateBuffTrigger(*x, 3);
    a->CheckTrigger(TRIG_TIMING::BEFORE_HIT);
    EXPECT_EQ(a->m_tSPCondition.DAZE, 0) << "removing the trigger removes its effects";
    EXPECT_EQ(a->Triggers().size(), 2u);
}
