// Players who always spend everything on something else must not have to wait for the next morning.
#include "app/models/guide/guidemgr.h"
#include "message/city.h"
#include "message/soldiers.h"
#include "message/warmap.h"
#include "record/army.h"
#include "record/city.h"
#include "record/guide.h"
#include "record/player.h"
#include "record/warmap.h"
#include "rules/army/soldiermanager.h"
#include "rules/city/citywork.h"
#include "rules/economy/currencytypes.h"
#include "rules/war/campaignmapmgr.h"
#include "support/wayward.h"

namespace {

struct Squanderer : DistractedPlayer {
    bool SendsRequest(const TqrNetMsg& request) {
        return dev::Server::SendRequest(*server.FirstLord(), request).empty();
    }
    void RaiseSoldiers() {
        for (const auto* type : server.FirstLord()->All<record::soldier>())
            while (SendsRequest(request::Soldier_LevelUpgrade{.tmplId = type->tmplId()})) {}
    }
    void RaiseBuildings() {
        for (const auto* building : server.FirstLord()->All<record::homebuilding>())
            SendsRequest(request::Home_BuildingUpgrade{
                .tmplId = building->tmplId(), .finishNow = false, .levelAndPlace = building->level() + 1});
    }
    void TrainSoldiers() {
        for (const auto* type : server.FirstLord()->All<record::soldier>())
            SendsRequest(request::Soldier_Build{.tmplId = type->tmplId(), .amount = 50});
    }
    void RaiseFiefs() {
        const int64_t capital = War().GetPlayerHomeCityIdNew();
        for (const auto* plot : server.FirstLord()->All<record::warPrivateBuild>())
            while (SendsRequest(request::War_UpgradeCityBuilding{
                .playerId = PlayerId(), .cityId = capital, .tmplId = plot->tmplId()})) {}
    }
    void DeviateFromGuide() override {
        constexpr std::array wastes{&Squanderer::RaiseSoldiers, &Squanderer::RaiseFiefs,
                                    &Squanderer::RaiseBuildings, &Squanderer::TrainSoldiers};
        for (int i = 0; i < 2; ++i) (this->*wastes[turn_++ % wastes.size()])();
        server.FirstLord()->SendChanges();
        RunFor(0.5);
    }

  private:
    size_t turn_ = 0;
};

struct PlayerWithoutMoney : GuidedPlayer {
    PlayerWithoutMoney() { recruitsEarly = false; }
};

}  // namespace

// The yields that have gathered in the markets pay for the first soldiers.
TEST_F(PlayerWithoutMoney, DefendsTheCapital) {
    constexpr int64_t defence = 50101, defended = 50102;
    Begin();
    ASSERT_TRUE(FollowGuides(60, [] { return HasReachedTask(defence); })) << last;
    dev::Lord& lord = *server.FirstLord();
    lord.FindOrThrow<record::player>().Set({.coin = 0, .wood = 0, .stone = 0});
    for (auto* stack : lord.All<record::teamsoldier>()) stack->Set({.amount = 0});
    lord.DeleteAll<record::homesoldier>();
    lord.SendChanges();
    EXPECT_TRUE(FollowGuides(10, [] { return HasReachedTask(defended); })) << last << "\n"
                                                                           << Guides().Explain();
}

// The upgrade that took the last coin can soon be finished for free. So the hand waits for it, and doesn't
// send the player away to earn the price of the next level.
TEST_F(PlayerWithoutMoney, WaitsForTheUpgradeThatTookTheLastCoin) {
    constexpr int64_t raisesHall = 10003, hall = 101;
    Begin();
    ASSERT_TRUE(FollowGuides(60, [] { return HasReachedTask(raisesHall); })) << last;
    auto& player = server.FirstLord()->FindOrThrow<record::player>();
    player.Set({.coin = 0, .wood = 0, .stone = 0});
    for (const Cost& cost : UpgradeCosts(BuildingStateOf(hall)))
        player.Set(CURRENCY_NAME(cost.param), static_cast<int64_t>(cost.value));
    server.FirstLord()->SendChanges();
    ASSERT_TRUE(FollowGuides(5, [] { return BuildingStateOf(hall).upgradeTime != 0; })) << last;
    RunFor(3);
    EXPECT_EQ(HandTarget(), "bubble " + std::to_string(hall)) << Guides().Explain();
}

TEST_F(Squanderer, PlaysTheFirstEveningWithoutABreak) {
    constexpr int64_t hasWorkedOnTwo = 50013;
    constexpr double evening = 90;  // minutes
    LiveUntil(hasWorkedOnTwo);
    EXPECT_LT(MinutesPlayed(), evening);
}

// The next rank costs soldierium. Players get it by dismissing heroes, and recruit these heroes for crystal
// or a ticket.
TEST_F(PlayerWithoutMoney, EarnsTheNextRankInTheTavern) {
    constexpr int64_t raisesArchers = 50531, archers = 1102, nextRank = 7;
    Begin("lord");
    dev::Lord& lord = *server.FirstLord();
    for (auto* hero : lord.All<record::hero>())
        if (!lord.FindOne<record::team>({.heroId = hero->id()})) lord.Delete(*hero);
    lord.DeleteAll<record::task>();
    lord.Add<record::task>({.tmplId = raisesArchers, .value = nextRank - 1});
    lord.FindOrThrow<record::soldier>({.tmplId = archers}).Set({.level = nextRank - 1});
    lord.FindOrThrow<record::player>().Set(
        {.coin = 100000, .stone = 100000, .crystal = 100000, .soldierium = 0});
    lord.SendChanges();
    const auto hasRisen = [] { return Soldiers().GetSoldierDataByTmplId(archers)->level() == nextRank; };
    EXPECT_TRUE(FollowGuides(10, hasRisen)) << last << "\n" << Guides().Explain();
}
