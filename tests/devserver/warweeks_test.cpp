// Two weeks of war between the lords that the server plays and one player, who is online for half an hour
// every noon.
#include "base/log.h"
#include "devserver/features/countries.h"
#include "devserver/features/warseason.h"
#include "devserver/people.h"
#include "devserver/played.h"
#include "devserver/servertest.h"
#include "message/season.h"
#include "record/player.h"
#include "record/warmap.h"
#include "row/player.h"

namespace {

using namespace dev;

constexpr int64_t minute = 60, hour = 3600, day = 86400;

struct WarWeeks : ServerTest {
    Server server;
    Realm& realm = server.realm;
    // By tag and id: since when an army has been marching or dead, or a city in battle.
    std::map<std::pair<std::string, int64_t>, int64_t> busySince;
    std::map<int64_t, int64_t> holders;
    int conquests = 0;

    void Follow(const Row& row, bool isBusy) {
        const std::pair key(row.tag(), row.id());
        if (!isBusy)
            busySince.erase(key);
        else
            EXPECT_LT(realm.Now() - busySince.emplace(key, realm.Now()).first->second, day)
                << row.tag() << " " << row.id();
    }
    void Pass(int64_t seconds) {
        clock.Advance(seconds);
        realm.Advance();
        for (int64_t id : RunningSeasonIds(realm)) {
            RealmView season = ViewOfSeason(realm, id);
            for (const auto* city : season.All<record::warcity>()) {
                Follow(*city, city->status() != 0);
                const int64_t holder = city->countryId();
                conquests +=
                    std::exchange(holders.emplace(city->id(), holder).first->second, holder) != holder;
            }
            for (const auto* army : season.All<record::wararmy>())
                Follow(*army, army->pathKey() != 0 || army->deadTime() != 0);
        }
    }
};

}  // namespace

TEST_F(WarWeeks, AreFoughtByAllCountries) {
    AddServerLords(realm);
    Lord& player = server.FindOrCreateLord("lord20");
    const int errors = base::ErrorCount();
    std::map<int64_t, int64_t> devotion;  // by season
    std::set<int64_t> stood;
    int dead = 0, quietDays = 0;
    for (int today = 0; today < 14; ++today) {
        Listener device(player);
        player.listener = &device;
        Server::HandleLogin(player);
        for (int64_t time = 0; time < hour / 2; time += 5 * minute) {
            {
                ScopedRecordSource scope(player);
                WageWar(player);
            }
            Pass(5 * minute);
            for (const auto* army : player.All<record::wararmy>({.armyPlayerId = player.playerId()})) {
                stood.insert(army->cityId());
                dead += army->deadTime() > 0;
            }
        }
        player.listener = nullptr;
        Pass(hour / 2);
        for (int i = 0; i < 23; ++i) Pass(hour);
        int64_t& known = devotion[Profile(player).warCampaignId()];
        EXPECT_GE(Devotion(Joiner(player)), known) << today;
        known = Devotion(Joiner(player));
        if (today % 7 == 6) continue;  // no war between two seasons
        quietDays += std::exchange(conquests, 0) == 0;
        for (int64_t country = 1; country <= 3; ++country)
            EXPECT_GT(player.All<record::warcity>({.countryId = country}).size(), 3u)
                << "country " << country << " has nearly fallen on day " << today;
        if (today % 7 != 5) continue;
        const auto lords = LordsOf(player);
        EXPECT_GT(std::ranges::count_if(lords, [](Lord* lord) { return Devotion(Joiner(*lord)) > 0; }),
                  std::ssize(lords) / 2)
            << today;
    }
    EXPECT_EQ(devotion.size(), 2u) << "a second season follows the first";
    for (const auto& [season, earned] : devotion) EXPECT_GT(earned, 0) << season;
    EXPECT_LE(quietDays, 2);
    EXPECT_GT(stood.size(), 2u);
    EXPECT_GT(dead, 0);
    EXPECT_EQ(base::ErrorCount(), errors);
}

// Every night, the server's lords grow to match the player, even beyond what their barracks could train.
TEST_F(WarWeeks, SiegesContinueBesideAStrongPlayer) {
    AddServerLords(realm);
    Lord& player = server.FindOrCreateLord("lord45");
    const int errors = base::ErrorCount();
    for (int today = 0; today < 4; ++today) {
        Listener device(player);
        player.listener = &device;
        Server::HandleLogin(player);
        for (int i = 0; i < 3; ++i) {
            {
                ScopedRecordSource scope(player);
                WageWar(player);
            }
            Pass(10 * minute);
        }
        player.listener = nullptr;
        for (int i = 0; i < 23; ++i) Pass(hour);
    }
    EXPECT_GT(conquests, 0);
    EXPECT_EQ(base::ErrorCount(), errors);
}

TEST_F(WarWeeks, TheFirstEnemiesAreLeftToBeginners) {
    realm.ChangeRandomSeed(2);  // a seed with which the server's lords would attack these enemies first
    AddServerLords(realm);
    Lord& player = server.FindOrCreateLord("newlord");
    Listener device(player);
    player.listener = &device;
    Server::HandleLogin(player);
    for (int i = 0; i < 7; ++i) Pass(minute);
    ASSERT_EQ(SendRequest(player, request::War_SelectCountry{.playerId = player.playerId(), .countryId = 1}),
              "");
    for (int i = 0; i < 120; ++i) Pass(minute);
    for (int64_t outpost : {113, 213})  // the first outposts of the other countries' lands
        EXPECT_LE(player.FindOrThrow<record::warcity>({.cityId = outpost}).countryId(), 1) << outpost;
    EXPECT_GT(conquests, 0);
}

TEST_F(WarWeeks, TheWarWaitsOnlyForBeginners) {
    AddServerLords(realm);
    Lord& player = server.FindOrCreateLord("newlord");
    Profile(player).Set({.warCount = 1});  // makes the next season admit the player
    Listener device(player);
    player.listener = &device;
    Server::HandleLogin(player);
    for (int i = 0; i < 30; ++i) Pass(minute);
    EXPECT_GT(conquests, 0);
}
