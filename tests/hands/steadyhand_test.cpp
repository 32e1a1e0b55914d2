// Simulates an experienced player who taps without a pause, as fast as it is possible to aim.
#include "base/format.h"
#include "native/tags/army.h"
#include "native/tags/goods.h"
#include "native/tags/people.h"
#include "record/army.h"
#include "record/goods.h"
#include "record/mail.h"
#include "record/player.h"
#include "rules/economy/currencytypes.h"
#include "support/onlinegame.h"

using namespace engine;

namespace {

struct SteadyHand : OnlineGame {
    void SetUp() override {
        OnlineGame::SetUp();
        constexpr int64_t plenty = 50'000'000;
        for (int currency = CURRENCY_TYPE::RMB; currency <= CURRENCY_TYPE::Silver; ++currency)
            World().FindOrThrow<record::player>().Set(CURRENCY_NAME(currency), plenty);
        SyncWorld();
    }

    // Taps the first visible button of `ways`, again and again. Returns the buttons that have refused a tap.
    std::string TapOn(const std::vector<std::string>& ways, int taps, double beat) {
        std::string refused;
        constexpr double felt = 0.1;
        for (int tap = 0; tap < taps; ++tap) {
            const auto way =
                std::ranges::find_if(ways, [this](const std::string& name) { return Shows(name); });
            if (way != ways.end()) {
                const NodePtr button = Find(*way).Self();
                const Vec2 place =
                    button->ToWorld({button->GetSize().width / 2, button->GetSize().height / 2});
                TheEngine().touches.Began(1, place);
                TheEngine().touches.Ended(1, place);
                Step(felt);
                if (button->Rotation() != 0) refused += *way + " at tap " + std::to_string(tap) + ", ";
            } else {
                Step(felt);
            }
            Step(beat - felt);
        }
        return refused;
    }
};

}  // namespace

TEST_F(SteadyHand, FastTapsAreNeverIgnored) {
    constexpr int64_t footmen = 1101, letters = 16;
    const struct {
        const char* what;
        std::function<void()> begin;
        std::vector<std::string> ways;
        int tag, least;
    } works[] = {
        {"levels",
         [this] { Open("soldier.uisoldier", OneRecord<record::soldier>({.tmplId = footmen})); },
         {"soldier.uisoldierupeffect", "btUpgrade", "btnUpLv"},
         MSG_TAG::Soldier_LevelUpgrade,
         3},
        {"buys",
         [this] { Open("barrack.uibarrackshop", 1); },
         {"btSure", "barrack.nodeexchange"},
         MSG_TAG::Shop_Buy,
         4},
        {"claims", [this] { Open("mail.uimail"); }, {"btTake"}, MSG_TAG::Mail_Take, letters},
        {"deletes", [this] { Open("mail.uimail"); }, {"btDelete"}, MSG_TAG::Mail_Delete, letters},
    };
    for (const double answer : {0.0, 0.12})
        for (const double beat : {0.25, 0.3, 0.4, 0.5})
            for (const auto& work : works) {
                SCOPED_TRACE(base::Format("%s every %.2f s, answered after %.2f", work.what, beat, answer));
                World().FindOrThrow<record::soldier>({.tmplId = footmen}).Set({.level = 1});
                for (auto* goods : World().All<record::shopitem>()) goods->Set({.amount = 0});
                World().DeleteAll<record::mail>();
                for (int64_t letter = 0; letter < letters; ++letter) {
                    const int64_t id =
                        World().Add<record::mail>({.type = 3, .time = server.realm.Now() - letter}).id();
                    if (work.tag == MSG_TAG::Mail_Take)
                        World().Add<record::mailitem>({.mailId = id, .type = 1, .param = 3, .value = 5});
                }
                SyncWorld();
                TheEngine().RunScene(New<engine::Scene>("test"));
                work.begin();
                Step(1);
                server.DelayReply(work.tag, answer);
                server.requests.clear();
                EXPECT_EQ(TapOn(work.ways, letters, beat), "");
                EXPECT_GE(server.requests[work.tag], work.least);
                Step(1);
            }
}
