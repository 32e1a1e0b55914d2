// The tutorial must also guide unusual players. They lose their army, let their weakest hero lead, teach
// their heroes everything, or lend their device to somebody else.
#include "message/teams.h"
#include "record/army.h"
#include "record/player.h"
#include "support/wayward.h"
#include "tools/deviations.h"

namespace {

struct UnluckyPlayer : DistractedPlayer, testing::WithParamInterface<std::pair<int64_t, int64_t>> {
    UnluckyPlayer() { appointsGreatHero = wearsGifts = false; }

    void DeviateFromGuide() override {
        static const std::set<int64_t> places{50005, 50006, 50007, 50008, 50028},
            lessons{50015, 50107, 50032, 50143, 50215}, ranks{50122, 50141};
        if (places.contains(CurrentTask()))
            LetTheWeakestLead();
        else if (lessons.contains(CurrentTask()))
            LearnAll();
        else
            LoseTheArmy();
        if (ranks.contains(CurrentTask())) Lord().FindOrThrow<record::player>().Set({.soldierium = 0});
        Lord().SendChanges();
        RunFor(0.5);
    }
    dev::Lord& Lord() { return *server.FirstLord(); }
    void LoseTheArmy() {
        for (auto* stack : Lord().All<record::teamsoldier>()) stack->Set({.amount = 0});
        Lord().DeleteAll<record::homesoldier>();
    }
    void LetTheWeakestLead() {
        const auto heroes = Lord().All<record::hero>();
        const record::hero* weakest =
            *std::ranges::min_element(heroes, {}, [](const record::hero* hero) { return hero->level(); });
        constexpr int64_t firstTeam = 1;
        // The server refuses this request when the hero leads another team.
        dev::Server::SendRequest(Lord(), request::Team_Create{.heroId = weakest->id(), .pos = firstTeam});
    }
    void LearnAll() {
        for (auto* hero : Lord().All<record::hero>())
            hero->Set({.level = Lord().FindOrThrow<record::player>().level()});
    }
};

// Cases in which the simulated players of tools/lives.cpp once got stuck for good.
struct MisledPlayer : DistractedPlayer, testing::WithParamInterface<std::pair<int64_t, int64_t>> {
    int64_t NextPause() override { return 3600; }  // long enough for recruits to arrive
    void DeviateFromGuide() override {
        static const std::map<int64_t, std::string> deviations{
            {10002, "wall"},  {50007, "weak"},  {50120, "weak"},  {50109, "wall"},
            {50113, "fiefs"}, {50130, "weak"},  {50008, "weak"},  {50133, "disband"},
            {50140, "wall"},  {50114, "empty"}, {50208, "march"}, {50217, "wall"}};
        const auto found = deviations.find(CurrentTask());
        if (found == deviations.end()) return;
        StayAway(0, [&, &lord = *server.FirstLord()] {
            EXPECT_GT(Deviate(lord, CurrentTask(), found->second), 0) << found->second;
        });
    }
};

struct PlayerWhoLendsTheDevice : GuidedPlayer {
    // Lets another account play in the same run of the program. The player returns after `seconds`.
    void LendTo(const std::string& account, int64_t seconds) {
        LogOut();
        RememberAccount(account);
        LogIn();
        RunFor(3);
        LogOut();
        server.realm.timeOffset += seconds;
        RememberAccount("anna");
        LogIn();
    }
};

}  // namespace

INSTANTIATE_TEST_SUITE_P(Tasks, UnluckyPlayer,
                         testing::Values(std::pair{10001, 50131}, std::pair{50131, 50301}));
TEST_P(UnluckyPlayer, CompletesEachTask) { LiveUntil(GetParam().second, GetParam().first); }

INSTANTIATE_TEST_SUITE_P(Tasks, MisledPlayer,
                         testing::Values(std::pair{10001, 50131}, std::pair{50131, 50301}));
TEST_P(MisledPlayer, CompletesEachTask) { LiveUntil(GetParam().second, GetParam().first); }

TEST_F(PlayerWhoLendsTheDevice, IsGuidedOnAfterwards) {
    constexpr int64_t defended = 50102, marches = 50104, hasTaken = 50110, days = 3;
    Begin();
    ASSERT_TRUE(FollowGuides(60, [] { return HasReachedTask(defended); })) << last;
    LendTo("bea", days * 86400);
    ASSERT_TRUE(FollowGuides(60, [] { return HasReachedTask(marches); })) << last;
    EXPECT_TRUE(FollowGuides(10, [] { return HasReachedTask(hasTaken); })) << last;
}
