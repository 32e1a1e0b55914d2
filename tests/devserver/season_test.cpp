// How lords join the war's seasons and leave them.
#include "devserver/features/alliance.h"
#include "devserver/features/armylife.h"
#include "devserver/features/deeds.h"
#include "devserver/features/marches.h"
#include "devserver/features/warseason.h"
#include "devserver/servertest.h"
#include "message/alliance.h"
#include "message/country.h"
#include "message/season.h"
#include "record/alliance.h"
#include "record/army.h"
#include "record/country.h"
#include "record/mail.h"
#include "record/warmap.h"
#include "row/own.h"
#include "row/player.h"
#include "row/season.h"
#include "rules/social/alliancemanager.h"
#include "rules/tables/config.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/cityattack.h"
#include "rules/war/eventcalendar.h"
#include "rules/war/seasontasks.h"
#include "rules/war/wartreasure.h"

namespace {

struct Seasons : ServerTest {
    static constexpr int64_t day = 86400;
    dev::Server server;
    dev::Lord& JoinWarAs(const std::string& name) {
        dev::Lord& lord = server.FindOrCreateLord("new " + name);
        dev::EnterSeason(lord, dev::OpenSeason(server.realm, 1));
        server.realm.RunTransaction(lord, [&] { dev::JoinWar(lord, 0); });
        return lord;
    }
    void Pass(int64_t seconds) {
        server.realm.timeOffset += seconds;
        server.realm.Advance();
    }
};

}  // namespace

TEST_F(Seasons, AcceptNewPlayersInTheirFirstDays) {
    dev::Lord &first = JoinWarAs("first"), &second = JoinWarAs("second");
    EXPECT_EQ(dev::Profile(first).warCampaignId(), dev::Profile(second).warCampaignId());
    EXPECT_NE(dev::Profile(first).countryId(), dev::Profile(second).countryId())
        << "a player without a preference gets the country with the fewest players";
    EXPECT_EQ(&first.FindOrThrow<record::warcity>({.cityId = 101}),
              &second.FindOrThrow<record::warcity>({.cityId = 101}));
    EXPECT_EQ(first.FindOrThrow<record::warcountry>({.countryId = 1}).level(), 3);
    Pass(day + 1);
    dev::Lord& late = JoinWarAs("late");
    EXPECT_GT(dev::Profile(late).warCampaignId(), dev::Profile(first).warCampaignId());
    EXPECT_EQ(late.All<record::wararmy>().size(), late.All<record::team>().size());
}

TEST_F(Seasons, PutAlliesIntoOneCountry) {
    Pass(0);
    const auto waiting = [&](const std::string& name) -> dev::Lord& {
        dev::Lord& lord = server.FindOrCreateLord("new " + name);
        lord.FindOrThrow<row::dsplayerinfo>().Set({.warCount = 1});
        return lord;
    };
    std::vector<dev::Lord*> played;
    for (int i = 0; i < 24; ++i) played.push_back(&waiting("other " + std::to_string(i)));
    for (dev::Lord* lord : played) lord->Add<row::played>({});
    dev::Lord &founder = waiting("founder"), &friendly = waiting("friend"), &late = waiting("late");
    auto& guild = founder.Add<record::guild>({.name = "Friends", .level = 1});
    for (dev::Lord* lord : {&founder, &friendly, &late, played[20], played[21], played[22], played[23]})
        server.realm.RunTransaction(*lord, [&] { dev::AddMember(*lord, guild, AllianceRank::Member); });
    late.FindOrThrow<row::dsplayerinfo>().Set({.warWaitUntil = server.realm.Now() + 7 * day});
    Pass(day);
    const int64_t country = dev::Profile(founder).countryId();
    EXPECT_GT(country, 0);
    EXPECT_EQ(dev::Profile(friendly).countryId(), country);
    for (int i = 20; i < 24; ++i)
        EXPECT_EQ(dev::Profile(*played[i]).countryId(), country)
            << "allies that the server plays come to the same country";
    founder.FindOrThrow<record::camCountryInfo>({.countryId = country}).Add({.amount = 100});
    Pass(7 * day);  // the season admits no strangers any more
    EXPECT_EQ(dev::Profile(late).warCampaignId(), dev::Profile(founder).warCampaignId());
    EXPECT_EQ(dev::Profile(late).countryId(), country);
}

TEST_F(Seasons, LetNobodyIntoAnAllianceOfAnotherCountry) {
    constexpr int accept = 1;
    dev::Lord &founder = JoinWarAs("founder"), &stranger = JoinWarAs("stranger");
    auto& guild = founder.Add<record::guild>({.name = "Friends", .level = 1});
    server.realm.RunTransaction(founder, [&] { dev::AddMember(founder, guild, AllianceRank::Leader); });
    // An application from an earlier season.
    founder.Add<record::guildapply>({.guildId = guild.id(), .applyPlayerId = stranger.playerId()});
    SendRequest(founder, request::Guild_ApplyOpt{.playerId = stranger.playerId(), .decision = accept});
    EXPECT_FALSE(dev::AllianceOf(stranger));
    EXPECT_FALSE(founder.FindOne<record::guildapply>());
}

TEST_F(Seasons, AnnounceKingsOnlyToTheirPlayers) {
    dev::Lord &king = server.FindOrCreateLord("lord king"),
              &comrade = server.FindOrCreateLord("lord comrade");
    ASSERT_EQ(dev::Profile(king).warCampaignId(), dev::Profile(comrade).warCampaignId());
    Pass(day + 1);
    dev::Lord& other = JoinWarAs("other");
    const size_t heard = other.All<record::notice>().size(), told = comrade.All<record::notice>().size();
    request::War_ServantFight contest{.teamIds = {}};
    for (const auto* team : king.All<record::team>()) contest.teamIds.push_back(team->id());
    ASSERT_EQ(dev::Server::SendRequest(king, contest), "");
    EXPECT_EQ(comrade.All<record::notice>().size(), told + 1);
    EXPECT_EQ(other.All<record::notice>().size(), heard);
}

TEST_F(Seasons, KeepWarTeamsTogetherRatherThanAlliances) {
    Pass(0);
    JoinWarAs("newcomer");  // makes sure that a season is running
    std::vector<dev::Lord*> lords;  // they join the war one after the other
    for (const char* name : {"ally", "other ally", "leader", "member"}) {
        lords.push_back(&server.FindOrCreateLord(std::string("new ") + name));
        lords.back()->FindOrThrow<row::dsplayerinfo>().Set({.warCount = 1});
    }
    for (const auto& [first, second] : {std::pair(0, 2), std::pair(1, 3)}) {
        auto& guild = lords[first]->Add<record::guild>({.name = "Friends", .level = 1});
        for (const int i : {first, second})
            server.realm.RunTransaction(*lords[i],
                                        [&] { dev::AddMember(*lords[i], guild, AllianceRank::Member); });
    }
    for (const int i : {2, 3}) lords[i]->FindOrThrow<row::dsplayerinfo>().Set({.warCamUnionId = 1});
    Pass(day);
    ASSERT_NE(dev::Profile(*lords[0]).countryId(), dev::Profile(*lords[1]).countryId());
    EXPECT_EQ(dev::Profile(*lords[2]).countryId(), dev::Profile(*lords[3]).countryId());
}

TEST_F(Seasons, AdaptTheGarrisonsToTheirPlayers) {
    dev::Lord& lord = server.FindOrCreateLord("lord25");
    Pass(0);
    const auto level = [&lord] { return lord.FindOrThrow<record::wartime>().oreLevel(); };
    EXPECT_EQ(level(), 1);
    Pass(6 * day);
    EXPECT_GT(level(), 10);
    Pass(2 * day);
    ASSERT_EQ(dev::Profile(lord).warLevel(), 2);
    EXPECT_GT(level(), 5) << "garrisons of the second war level are stronger than those for beginners";
    EXPECT_LT(level(), 10) << "the player can still take a city";
    Pass(13 * day);
    EXPECT_GT(level(), 20);
}

TEST_F(Seasons, EndForAllPlayersAndLeaveNoRecords) {
    dev::Lord& lord = JoinWarAs("first");
    const int64_t season = dev::Profile(lord).warCampaignId();
    Pass(7 * day - 3600);
    dev::Listener client(lord);
    lord.listener = &client;
    // The next season begins the next morning.
    Pass(lord.FindOrThrow<record::wartime>().endTime() - lord.Now());
    EXPECT_EQ(dev::Profile(lord).countryId() + dev::Profile(lord).warCampaignId(), 0);
    EXPECT_FALSE(lord.RoomOf(dev::Room::Season));
    EXPECT_TRUE(server.realm.RowsIn({dev::Room::Season, season}).empty());
    EXPECT_FALSE(lord.FindOne<record::warjoiner>() || lord.FindOne<record::wararmy>());
    EXPECT_TRUE(lord.FindOne<record::team>());
    lord.listener = nullptr;
}

TEST_F(Seasons, SendRewardsThatWereReached) {
    enum Way { End, Fall, Escape };
    for (const Way way : {Escape, Fall, End}) {
        dev::Lord& lord = JoinWarAs("lord " + std::to_string(way));
        const int64_t country = dev::Profile(lord).countryId();
        auto& reached = *lord.All<record::warPlyTask>().front();
        auto& treasure = lord.FindOrThrow<row::wartreasure>();
        DropList promised, chest;
        {
            ScopedRecordSource scope(lord);
            reached.Set({.value = War().GetWarTaskTmpl(reached.tmplId()).parama()});
            treasure.Set({.smallNum = War().GetWarTreasureConfig().maxgetbox(), .smallIsGet = 1});
            ASSERT_TRUE(SeasonTasks().front().canTake);
            promised = SeasonTasks().front().rewards;
            chest = WarTreasure::Of().Contents("bigTreasure");
        }
        ASSERT_FALSE(promised.empty() || chest.empty());
        if (way == Escape) {
            Pass(2 * day);
            ASSERT_EQ(SendRequest(lord, request::War_SeasonEscape()), "");
        } else if (way == Fall) {
            dev::RealmView season = dev::ViewOfSeason(server.realm, dev::Profile(lord).warCampaignId());
            season.FindOrThrow<record::warcity>({.cityId = country}).Set({.countryId = country % 3 + 1});
            server.realm.RunTransaction(season,
                                        [&] { dev::HandleOwnerChange(season, country % 3 + 1, country); });
        } else
            Pass(lord.FindOrThrow<record::wartime>().endTime() - lord.Now());
        EXPECT_EQ(dev::Profile(lord).countryId(), 0);
        for (const auto& [name, what] : {std::pair("赛季任务", promised), std::pair("国战宝藏", chest)}) {
            const auto* letter = lord.FindOne<record::mail>({.name = name});
            ASSERT_TRUE(letter) << name << " " << way;
            EXPECT_EQ(
                lord.FindOrThrow<record::mailitem>({.mailId = letter->id(), .param = what[0].param}).value(),
                what[0].amount);
        }
    }
}

// One team has fallen, and the others march, fight, clear a road or stay in a city.
TEST_F(Seasons, FreeEveryTeamAtTheEnd) {
    dev::Lord& lord = JoinWarAs("first");
    const auto team = [&](int64_t pos) -> record::team& {
        if (!lord.FindOne<record::team>({.pos = pos}))
            lord.Add<record::team>({.pos = pos, .heroId = lord.FindOrThrow<record::hero>().id()});
        return lord.FindOrThrow<record::team>({.pos = pos});
    };
    const auto follow = [&](int64_t pos, const record::wararmy::Fields& order) {
        auto& army = dev::ArmyOf(lord, team(pos).id());
        army.Set(order);
        dev::UpdateTeamStatus(lord, army);
    };
    const int64_t end = lord.FindOrThrow<record::wartime>().endTime();
    for (const bool isLeft : {false, true}) {
        Pass(end - 5 - lord.Now());
        server.realm.RunTransaction(lord, [&] {
            dev::MarkDead(lord, dev::ArmyOf(lord, team(1).id()));
            follow(2, {.moveEndTime = end + 10});
            follow(3, {.status = -1});
            dev::SetActivity(team(4), TEAM_STATUS_PATHBREAK);
            follow(5, {.cityId = 101});
            if (isLeft) dev::LeaveWar(lord);
        });
        if (!isLeft) EXPECT_NE(team(1).status(), TEAM_STATUS_IDLE);
        Pass(10);
        for (const auto* each : lord.All<record::team>())
            EXPECT_EQ(each->status(), TEAM_STATUS_IDLE) << each->pos();
        if (isLeft) break;
        dev::EnterSeason(lord, dev::OpenSeason(server.realm, 1));
        server.realm.RunTransaction(lord, [&] { dev::JoinWar(lord, 0); });
    }
}

TEST_F(Seasons, BlessTwoCitiesOfEachCountry) {
    dev::Lord &winner = JoinWarAs("first"), &loser = JoinWarAs("second");
    const auto next = [&] {
        ScopedRecordSource rules(winner);
        return NextStartOfEvent(WAR_ACTIVITY_TYPE::TypeDef_Holy);
    };
    Pass(next() - winner.Now());
    ASSERT_EQ(winner.All<record::holycity>().size(), 6u) << "two cities in each country are blessed";
    const int64_t blessed = winner.FindOne<record::holycity>()->cityId();
    const auto fights = [&](dev::Lord& lord, const char* deed, int64_t city) {
        server.realm.RunTransaction(lord, [&] { dev::CountDeed(lord, deed, 1, city); });
    };
    fights(loser, "lose", blessed);
    fights(winner, "win", blessed);
    fights(loser, "win", 101);  // not a blessed city
    EXPECT_GT(winner.FindOrThrow<record::holyActivity>().score(),
              loser.FindOrThrow<record::holyActivity>().score());
    Pass(3600);
    EXPECT_FALSE(winner.FindOne<record::holycity>());
    const auto place = [](dev::Lord& lord) {
        return lord.FindOrThrow<record::mail>({.name = "圣佑之城"}).desc();
    };
    EXPECT_NE(place(winner).find('1'), std::string::npos) << place(winner);
    EXPECT_NE(place(loser).find('2'), std::string::npos) << place(loser);
}

// A country loses its land except for the capital and the village with its treasure, behind its enemies.
TEST_F(Seasons, KeepTreasuresWhereTheirOwnersCanGo) {
    dev::Lord& lord = server.FindOrCreateLord("lord first");
    const int64_t country = dev::Profile(lord).countryId(), capital = country, enemy = country % 3 + 1,
                  village = 100 * enemy + 10;
    for (auto* city : lord.All<record::warcity>({.countryId = country}))
        if (city->cityId() != capital) city->Set({.countryId = enemy});
    lord.FindOrThrow<record::warcity>({.cityId = village}).Set({.countryId = country});
    auto& treasure = lord.FindOrThrow<row::wartreasure>();
    auto& land = lord.FindOrThrow<record::warcountry>({.countryId = country});
    treasure.Set({.cityId = village});
    land.Set({.treasureCityId = village});
    Pass(0);
    Pass(day);
    EXPECT_EQ(treasure.clientRefresh(), 1) << "the player may move the box to another city";
    Pass(day);
    EXPECT_EQ(land.treasureCityId(), capital);
}

TEST_F(Seasons, AreDecidedAtTheirTarget) {
    constexpr int64_t target = 900, held = 1800, fallen = 4;
    dev::Lord* lords[4] = {};  // one lord of each country
    for (int64_t country : {1, 2, 3}) {
        lords[country] = &server.FindOrCreateLord("new " + std::to_string(country));
        dev::EnterSeason(*lords[country], dev::OpenSeason(server.realm, 2));
        server.realm.RunTransaction(*lords[country], [&] { dev::JoinWar(*lords[country], country); });
    }
    dev::RealmView season = dev::ViewOfSeason(server.realm, dev::Profile(*lords[1]).warCampaignId());
    const auto city = [&](int64_t id) -> record::warcity& {
        return season.FindOrThrow<record::warcity>({.cityId = id});
    };
    const auto take = [&](int64_t id, int64_t country) {
        ScopedRecordSource rules(season);
        city(id).Set({.countryId = country});
        dev::HandleOwnerChange(season, country, id);
    };
    const auto mayAttack = [&](int64_t id, int64_t country) {
        ScopedRecordSource rules(*lords[country]);
        return WhyNotAttack(*War().City(id), country).empty();
    };
    const auto letters = [&](int64_t country) {
        return lords[country]->All<record::mail>({.name = "守住目标城市"}).size();
    };
    EXPECT_FALSE(mayAttack(target, 2)) << "the season's target is protected for a week";
    Pass(7 * day);
    EXPECT_TRUE(mayAttack(target, 2));
    take(target, 2);
    Pass(held - 60);
    take(target, 3);  // the holding time starts again
    Pass(held - 60);
    EXPECT_EQ(season.FindOrThrow<record::wartime>().warStatus(), 1);
    Pass(60);
    EXPECT_EQ(season.FindOrThrow<record::wartime>().warStatus(), 2);
    EXPECT_EQ(letters(2), 0u);
    EXPECT_EQ(letters(3), 1u);

    EXPECT_FALSE(mayAttack(1, 3)) << "a country's other large cities protect its capital";
    for (int64_t castle : {101, 102, 103}) take(castle, 3);
    EXPECT_TRUE(mayAttack(1, 3));
    take(1, 3);
    EXPECT_EQ(dev::Profile(*lords[1]).countryId(), 0);
    EXPECT_EQ(dev::Profile(*lords[1]).warResult() % 256, fallen);
    EXPECT_EQ(city(104).countryId(), 0) << "the villages of a fallen country belong to nobody";
    EXPECT_EQ(dev::Profile(*lords[2]).countryId(), 2);
    EXPECT_EQ(season.FindOrThrow<record::camCountryInfo>({.countryId = 1}).isDead(), 1);
}

TEST_F(Seasons, SendArmiesOnlyToPlayersOnTheMap) {
    dev::Lord &lord = JoinWarAs("first"), &other = JoinWarAs("second");
    dev::Listener client(lord);
    lord.listener = &client;
    auto& army = other.FindOrThrow<record::wararmy>({.armyPlayerId = other.playerId()});
    auto changes = [&] { return client.TakeChanges().size(); };
    changes();
    army.Set({.pathKey = 4097});
    EXPECT_EQ(changes(), 0);
    client.Watch("map", 1);
    EXPECT_EQ(changes(), 1);
    army.Set({.pathKey = 0});
    EXPECT_EQ(changes(), 1) << "the client hears once that the army has left the road";
    army.Set({.cityId = 3});
    EXPECT_EQ(changes(), 0);
    lord.listener = nullptr;
}
