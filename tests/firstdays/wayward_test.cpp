// Who has spent all that he had comes to the end of each task.
#include "devserver/economy.h"
#include "firstdays/wayward.h"

namespace {

// He has spent everything on something else.
struct Spendthrift : Wayward, testing::WithParamInterface<std::pair<int64_t, int64_t>> {
    void Spend(std::initializer_list<const char*> currencies) {
        for (const char* currency : currencies) server.FirstLord()->Must("player").Set(currency, 0);
        server.FirstLord()->Sync();
        Watch(0.5);
    }
    void GoAstray() override {
        // But for his army: that is another story.
        for (dev::Row* type : server.FirstLord()->All("soldier")) {
            dev::Row& reserve =
                dev::OneOrNew(*server.FirstLord(), "homesoldier",
                              {{"tmplId", type->Int("tmplId")}, {"level", type->Int("level")}});
            reserve.Set("amount", std::max<int64_t>(reserve.Int("amount"), 300));
        }
        Spend({"coin", "wood", "stone", "iron", "crystal", "soldierium", "silver", "skillExp"});
    }
    // Only a task like the next one takes these, and is done then: he has them from the task before.
    void IsDone() override {
        constexpr int64_t ticket = 174, starStone = 1001;
        for (int64_t item : {ticket, starStone}) server.FirstLord()->DeleteAll("item", {{"tmplId", item}});
        Spend({"honor", "achieve"});
    }
};

}  // namespace

INSTANTIATE_TEST_SUITE_P(Tasks, Spendthrift,
                         testing::Values(std::pair{10003, 50104}, std::pair{50104, 50051},
                                         std::pair{50051, 50212}, std::pair{50212, 50301}));
TEST_P(Spendthrift, EndsEachTask) { LiveUntil(GetParam().second, GetParam().first); }
