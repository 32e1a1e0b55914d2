// Monsters and patrols attack at fixed times. Lords who are in the attacked village fight them and are
// rewarded.
#include "devserver/features/citybattle.h"
#include "devserver/features/marches.h"
#include "devserver/servertest.h"
#include "message/country.h"
#include "record/army.h"
#include "record/goods.h"
#include "record/mail.h"
#include "record/player.h"
#include "record/warmap.h"
#include "row/battles.h"
#include "row/season.h"
#include "rules/war/campaignmapmgr.h"

namespace {

using namespace dev;

struct Attacks : ServerTest {
    static constexpr int64_t noHolder = 64;
    Server server;
    std::vector<std::unique_ptr<Listener>> clients;

    Lord& JoinWarAs(const std::string& name, int64_t country, int64_t soldiers, int64_t warLevel = 1) {
        Lord& lord = server.FindOrCreateLord("lord " + name);
        server.realm.RunTransaction(lord, [&] { LeaveWar(lord); });
        EnterSeason(lord, OpenSeason(server.realm, warLevel));
        server.realm.RunTransaction(lord, [&] { JoinWar(lord, country); });
        for (auto* slot : lord.All<record::teamsoldier>()) slot->Set({.amount = soldiers});
        lord.listener = clients.emplace_back(std::make_unique<Listener>(lord)).get();
        return lord;
    }
    void SetUp() override {
        ServerTest::SetUp();
        server.realm.Advance();  // starts the realm's daily events
    }
    void TearDown() override {
        for (Lord* lord : server.realm.Lords()) lord->listener = nullptr;
        clients.clear();
        ServerTest::TearDown();
    }
    void Pass(int64_t seconds) {
        clock.Advance(seconds);
        server.realm.Advance();
    }
    static record::warcity& City(Lord& lord, int64_t id) {
        return lord.FindOrThrow<record::warcity>({.cityId = id});
    }
    static record::wararmy& Army(Lord& lord) {
        return lord.FindOrThrow<record::wararmy>({.armyPlayerId = lord.playerId()});
    }
    static void Station(Lord& lord, int64_t city) {
        Army(lord).Set({.cityId = city});
        UpdateTeamCount(lord, city);
    }
    void Storm(Lord& lord, int64_t city) {
        Station(lord, city);
        server.realm.RunTransaction(lord, [&] { JoinBattle(lord, Army(lord)); });
    }
};

}  // namespace

TEST_F(Attacks, SparePlayersWhoseComputerSleeps) {
    Lord& owner = JoinWarAs("owner", 1, 10);
    const auto conquered = [&] {  // counts the cities that are protected after a conquest
        return std::ranges::count_if(owner.All<record::warcity>(),
                                     [](const record::warcity* city) { return city->safeEndTime() > 0; });
    };
    const auto before = conquered();
    constexpr int64_t hour = 3600;
    Pass(9 * hour);
    EXPECT_EQ(conquered(), before);
}

TEST_F(Attacks, MonstersBesiegeVillagesOfPresentPlayers) {
    Lord &owner = JoinWarAs("owner", 1, 3000), &mate = JoinWarAs("mate", 1, 10),
         &comrade = JoinWarAs("comrade", 1, 10);
    owner.FindOrThrow<record::player>().Set({.gold = 1000});
    ASSERT_EQ(SendRequest(owner, request::WarCamUnion_Create{.name = "wolves"}), "");
    ASSERT_EQ(SendRequest(
                  mate, request::WarCamUnion_Apply{.teamId = owner.FindOrThrow<record::warcamunion>().id()}),
              "");
    ASSERT_EQ(SendRequest(owner, request::WarCamUnion_Join{.playerId = mate.playerId()}), "");
    EXPECT_TRUE(mate.FindOne<record::mail>({.name = "战队"}))
        << "a letter tells the new member about the acceptance";
    const auto letters = [](Lord& lord) { return lord.All<record::mail>({.name = "黑暗王者"}).size(); };

    Pass(20 * 60);
    ASSERT_EQ(owner.All<record::monstercity>().size(), 1u) << "players see only sieges in their own country";
    const auto& siege = owner.FindOrThrow<record::monstercity>();
    auto& city = City(owner, siege.cityId());
    EXPECT_EQ(city.countryId(), 1);
    EXPECT_EQ(siege.hasBoss(), 1) << "the siege at half past twelve has a boss";
    EXPECT_EQ(owner.FindOrThrow<row::waractivity>().activityType(), WAR_ACTIVITY_TYPE::TypeDef_Monster);
    Station(owner, city.cityId());
    Pass(10 * 60 + 10);
    EXPECT_EQ(city.attackCountry(), noHolder);
    Pass(25 * 60);
    EXPECT_EQ(city.attackCountry() + city.activityType(), 0);
    EXPECT_EQ(city.countryId(), 1);
    EXPECT_FALSE(owner.FindOne<record::monstercity>());
    EXPECT_GT(owner.FindOrThrow<record::warjoiner>().devote(), 0);
    EXPECT_TRUE(owner.FindOne<record::item>({.tmplId = 174}))
        << "the player gets the reward for beating the monsters' king";
    EXPECT_EQ(letters(mate), 1u);
    EXPECT_EQ(letters(comrade), 0u) << "players outside of the war team get no letter";
}

TEST_F(Attacks, PatrolsAttackLostCities) {
    constexpr int64_t lost = 104, distant = 105;
    Lord& thief = JoinWarAs("thief", 2, 10);
    Pass(59 * 60);
    City(thief, lost).Set({.countryId = 2});
    EXPECT_EQ(City(thief, lost).attackCountry(), 0);
    Pass(70);
    EXPECT_EQ(City(thief, lost).attackCountry(), 1) << "the first country attacks its lost city";
    EXPECT_EQ(City(thief, distant).attackCountry(), 0) << "the first country doesn't attack its own city";
    Pass(20 * 60);
    EXPECT_EQ(City(thief, lost).attackCountry(), 0);
}

TEST_F(Attacks, ClosingRuinsEndTheirBattle) {
    constexpr int64_t ruins = 116, openFor = 3600, warLevel = 3;
    Lord &lord = JoinWarAs("lord", 1, 1000, warLevel), &deserter = JoinWarAs("deserter", 2, 1000, warLevel);
    lord.listener = deserter.listener = nullptr;
    Pass(8 * 3600);  // a Wednesday evening, when the ruins open
    ASSERT_TRUE(lord.FindOne<record::lostcity>({.cityId = ruins}));
    Pass(openFor - 60);
    Storm(lord, ruins);
    Storm(deserter, ruins);
    Pass(20);
    EXPECT_EQ(City(lord, ruins).attackCountry(), 3);
    server.realm.RunTransaction(deserter, [&] { LeaveWar(deserter); });
    Pass(20);
    EXPECT_EQ(lord.All<row::warbattleteam>({.isDefence = 0}).size(), 1u);
    Pass(30);
    EXPECT_FALSE(lord.FindOne<record::lostcity>() || lord.FindOne<row::warcitygatebattle>() ||
                 lord.FindOne<row::warbattleteam>());
    EXPECT_EQ(City(lord, ruins).attackCountry(), 0);
    EXPECT_EQ(Army(lord).cityId(), 1) << "the team is back in the capital";
    EXPECT_EQ(Army(lord).status() + Army(lord).deadTime(), 0);
}
