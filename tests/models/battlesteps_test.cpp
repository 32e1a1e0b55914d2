// Tests which animations show the changes in a city's battle, and in which order.
#include "app/models/campaignmap/battlesteps.h"
#include "row/battles.h"

#include "rules/records/records.h"
#include "support/playerworld.h"

namespace {

struct BattleStepsTest : PlayerWorld {
    void SetUp() override {
        PlayerWorld::SetUp();
        world.listener->Watch("battle", 201);
        Add<row::warcitybattle>({.cityId = 201});
    }
    // Sets the first two attackers and defenders and the wall's durability, and records the change.
    void Becomes(std::vector<int64_t> attackers, std::vector<int64_t> defenders, int64_t durable) {
        auto& battle = world.FindOrThrow<row::warcitybattle>();
        for (size_t i = 0; i < 2; ++i) {
            battle.Set("atkQueue" + std::to_string(i + 1), i < attackers.size() ? attackers[i] : 0);
            battle.Set("defQueue" + std::to_string(i + 1), i < defenders.size() ? defenders[i] : 0);
        }
        battle.Set({.durable = durable});
        SendChanges();
        steps.Record(*OneRecord<record::warcitybattle>());
    }
    std::string Play() {  // advances the time until all animations have ended
        log.clear();
        for (int i = 0; i < 40; ++i) {
            steps.PlayNextIfDue();
            SetTime(now += 2);
        }
        return log;
    }

    int64_t now = noon;
    std::string log;
    bool hasFight = true;
    BattleSteps steps{
        [this](BattleAnima anima, const BattleStep& step, const BattleStep*) -> std::optional<double> {
            if (anima == BattleAnima::DoCombat && !hasFight) return {};
            log += (log.empty() ? "" : " ") +
                   std::string(std::array{"stone", "warning", "move", "fight"}[static_cast<size_t>(anima)]);
            if (anima == BattleAnima::DoCombat)
                log += std::to_string(step.atkQueue[0]) + "-" + std::to_string(step.defQueue[0]);
            return 1;
        }};
};

}  // namespace

TEST_F(BattleStepsTest, EveryChangeOfTheFrontPlaysInItsOrder) {
    struct Case {
        std::vector<int64_t> attackers, defenders;
        int64_t durable;
        const char* played;
    };
    for (const Case& c : std::initializer_list<Case>{
             {{1, 2}, {11}, 6000, "move fight1-11"},
             {{1, 2}, {11, 12}, 6000, ""},  // only the queue behind the front has changed
             {{1, 2}, {}, 6000, "move"},
             {{1, 2}, {}, 5750, "stone move"},
             {{2}, {13}, 5500, "stone warning move fight2-13"},
             {{2}, {}, 0, "move"},
             {{2}, {14}, 0, "warning move fight2-14"}}) {  // no stones, since the wall is gone
        Becomes(c.attackers, c.defenders, c.durable);
        EXPECT_EQ(Play(), c.played);
    }
    Becomes({3}, {15}, 0);
    Becomes({3}, {16}, 0);
    EXPECT_EQ(Play(), "move fight3-15 move fight3-16");
}

TEST_F(BattleStepsTest, AFightWaitsForItsRecordButNotForEver) {
    hasFight = false;
    Becomes({1}, {11}, 0);
    Becomes({1}, {12}, 0);
    for (int i = 0; i < 5; ++i) {
        steps.PlayNextIfDue();
        SetTime(now += 2);
    }
    EXPECT_EQ(log, "move");
    EXPECT_TRUE(steps.IsBusy());
    hasFight = true;
    EXPECT_EQ(Play(), "fight1-11 move fight1-12");
    hasFight = false;
    Becomes({1}, {13}, 0);
    Becomes({1}, {}, 0);
    EXPECT_EQ(Play(), "move move");
    EXPECT_FALSE(steps.IsBusy());
}

TEST_F(BattleStepsTest, AnAnimationThatEndsEarlyStartsTheNextStep) {
    Becomes({1}, {11}, 0);
    steps.PlayNextIfDue();
    EXPECT_FALSE(steps.EndAnimation(BattleAnima::DoCombat));
    steps.PlayNextIfDue();
    EXPECT_EQ(log, "move");
    EXPECT_TRUE(steps.EndAnimation(BattleAnima::Move));
    steps.PlayNextIfDue();
    EXPECT_EQ(log, "move fight1-11");
}
