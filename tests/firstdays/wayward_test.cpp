// Players who have spent everything still complete each task.
#include "devserver/economy.h"
#include "record/army.h"
#include "record/goods.h"
#include "record/player.h"
#include "support/wayward.h"

namespace {

// A player who spends everything on something else before each task.
struct Spendthrift : DistractedPlayer, testing::WithParamInterface<std::pair<int64_t, int64_t>> {
    void Spend(std::initializer_list<const char*> currencies) {
        for (const char* currency : currencies)
            server.FirstLord()->FindOrThrow<record::player>().Set(currency, 0);
        server.FirstLord()->SendChanges();
        RunFor(0.5);
    }
    void DeviateFromGuide() override {
        // Spares the army, which other tests cover.
        for (auto* type : server.FirstLord()->All<record::soldier>()) {
            auto& reserve = dev::FindOrAdd<record::homesoldier>(
                *server.FirstLord(), {.tmplId = type->tmplId(), .level = type->level()});
            reserve.Set({.amount = std::max<int64_t>(reserve.amount(), 300)});
        }
        Spend({"coin", "wood", "stone", "iron", "crystal", "soldierium", "silver", "skillExp"});
    }
    // Removes tickets, star stones and the shops' currencies before the task's reward arrives. Some tasks
    // need them, and the reward of the task before must be enough for that.
    void OnTaskDone() override {
        constexpr int64_t ticket = 174, starStone = 1001;
        for (int64_t item : {ticket, starStone})
            server.FirstLord()->DeleteAll<record::item>({.tmplId = item});
        Spend({"honor", "achieve"});
    }
};

}  // namespace

INSTANTIATE_TEST_SUITE_P(Tasks, Spendthrift,
                         testing::Values(std::pair{10003, 50104}, std::pair{50104, 50051},
                                         std::pair{50051, 50212}, std::pair{50212, 50301}));
TEST_P(Spendthrift, CompletesEachTask) { LiveUntil(GetParam().second, GetParam().first); }
