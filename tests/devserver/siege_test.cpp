// Sieges between lords of one season, without screens: marches, battles, losses and garrisons.
#include <filesystem>
#include <gtest/gtest.h>
#include <unistd.h>

#include "base/clock.h"
#include "base/log.h"
#include "config/warmap.h"
#include "devserver/features/alliance.h"
#include "devserver/features/citybattle.h"
#include "devserver/features/marches.h"
#include "devserver/features/postedteams.h"
#include "devserver/server.h"
#include "message/battles.h"
#include "message/season.h"
#include "message/teams.h"
#include "message/warmap.h"
#include "native/tags/war.h"
#include "record/city.h"
#include "record/country.h"
#include "record/mail.h"
#include "record/season.h"
#include "row/alliance.h"
#include "row/army.h"
#include "row/battles.h"
#include "row/own.h"
#include "row/player.h"
#include "row/warmap.h"
#include "rules/army/battlefields.h"
#include "rules/army/combatteammgr.h"
#include "rules/economy/currencytypes.h"
#include "rules/social/battlereport.h"
#include "rules/social/battlesummary.h"
#include "rules/tables/config.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/tables/serialize.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/devotiontiers.h"
#include "script/script.h"

namespace {

struct Sieges : testing::Test {
    struct Noon {  // a fixed time, since there is a truce at night
        base::ManualClock clock{1700020800};
        Noon() { base::SetClock(&clock); }
        ~Noon() { base::SetClock(nullptr); }
    } noon;
    dev::Server server;
    static constexpr int64_t village = 113;

    dev::Lord& JoinWarAs(const std::string& name, int64_t country, int64_t soldiers) {
        dev::Lord& lord = server.FindOrCreateLord("new " + name);
        lord.FindOrThrow<record::player>().Set({.warGuide = 3});
        dev::EnterSeason(lord, dev::OpenSeason(server.realm, 1));
        server.realm.RunTransaction(lord, [&] { dev::JoinWar(lord, country); });
        for (auto* slot : lord.All<record::teamsoldier>()) slot->Set({.amount = soldiers});
        return lord;
    }
    static record::team& Team(dev::Lord& lord) { return lord.FindOrThrow<record::team>({.pos = 1}); }
    static record::wararmy& Army(dev::Lord& lord) {
        return lord.FindOrThrow<record::wararmy>(
            {.teamId = Team(lord).id(), .armyPlayerId = lord.playerId()});
    }
    static int64_t Soldiers(dev::Lord& lord) {
        int64_t sum = 0;
        for (const auto* slot : lord.All<record::teamsoldier>({.teamId = Team(lord).id()}))
            sum += slot->amount();
        return sum;
    }
    std::string SendRequest(dev::Lord& lord, const TqrNetMsg& request) {
        return server.SendRequest(lord, request);
    }
    template <class... T>
    std::string SendRequest(dev::Lord& lord, int tag, const T&... values) {
        TqrNetMsg request(tag);
        (request.Write(values), ...);
        return SendRequest(lord, request);
    }
    int64_t SecondTeam(dev::Lord& lord, int64_t soldiers) {
        constexpr int64_t hero = 77;
        lord.Add<record::hero>({.dataId = hero, .tmplId = 312, .level = 1});
        lord.FindOrThrow<record::homebuilding>({.tmplId = 107}).Set({.level = 4});
        EXPECT_EQ(SendRequest(lord, request::Team_Create{.heroId = hero, .pos = 2}), "");
        const int64_t team = lord.FindOrThrow<record::team>({.pos = 2}).id();
        lord.Add<record::teamsoldier>(
            {.teamId = team, .pos = 1, .tmplId = 1101, .level = 1, .amount = soldiers});
        return team;
    }
    std::string March(dev::Lord& lord, int64_t city) {
        return SendRequest(
            lord, request::War_MoveArmy{.playerId = lord.playerId(),
                                        .countryId = lord.FindOrThrow<record::warjoiner>().countryId(),
                                        .orders = {{.teamId = Team(lord).id(), .cityId = city}}});
    }
    std::string CastShadow(dev::Lord& lord, int64_t city) {
        return SendRequest(
            lord, request::War_CityShadowCreate{
                      .playerId = lord.playerId(), .cityId = city, .pos = 1, .teamId = Team(lord).id()});
    }
    std::string AttackBarrier(dev::Lord& lord, int64_t road) {
        return SendRequest(lord,
                           request::War_PathBreakClear{
                               .playerId = lord.playerId(), .teamId = Team(lord).id(), .pathKey = road});
    }
    bool RunUntil(const std::function<bool()>& holds, int64_t seconds = 3600) {
        return RunUntil(server.realm, holds, seconds);
    }
    static bool RunUntil(dev::Realm& realm, const std::function<bool()>& holds, int64_t seconds = 3600) {
        for (; seconds > 0 && !holds(); --seconds) {
            ++realm.timeOffset;
            realm.Advance();
        }
        return holds();
    }
    static record::mail& Summary(dev::Lord& lord) { return *lord.All<record::mail>().back(); }
    static std::vector<record::maildetail*> FightsOfSummary(dev::Lord& lord) {
        return lord.All<record::maildetail>({.exTag = Summary(lord).exTag()});
    }
    record::warcity& City(dev::Lord& lord, int64_t id) {
        return lord.FindOrThrow<record::warcity>({.cityId = id});
    }
};

}  // namespace

TEST_F(Sieges, AStrongArmyTakesACityWithLosses) {
    dev::Lord &strong = JoinWarAs("strong", 1, 900), &other = JoinWarAs("other", 2, 10);
    dev::Lord &onlooker = server.FindOrCreateLord("new onlooker"),
              &elsewhere = server.FindOrCreateLord("new elsewhere");
    // This lord has chosen no country.
    ASSERT_EQ(dev::Server::SendRequest(onlooker, request::War_SelectCountryInfo()), "");
    dev::EnterSeason(elsewhere, dev::OpenSeason(server.realm, 2));
    const int64_t before = Soldiers(strong);
    ASSERT_EQ(City(strong, village).countryId(), 0);
    EXPECT_EQ(City(strong, 1).teamAmt(), std::ssize(strong.All<record::team>()))
        << "the capital counts a player's teams from the start";
    ASSERT_EQ(March(strong, village), "");
    EXPECT_EQ(Team(strong).status(), 258);
    ASSERT_TRUE(RunUntil([&] { return City(other, village).attackCountry() == 1; }));
    Army(strong).Set({.isInQueue = 1});  // queued before the gate fell
    ASSERT_TRUE(RunUntil([&] { return City(other, village).countryId() == 1; }));
    EXPECT_EQ(Army(strong).isInQueue(), 0);
    EXPECT_NE(SendRequest(strong, request::War_ReqInBattleList{.playerId = strong.playerId(),
                                                               .cityId = village,
                                                               .wararmyId = Army(strong).id()}),
              "")
        << "nobody can join the queue after the city has fallen";
    EXPECT_EQ(City(other, village).attackCountry() + City(other, village).status(), 0);
    EXPECT_LT(Soldiers(strong), before);
    EXPECT_GT(strong.FindOrThrow<record::warjoiner>().devote(), 0);
    EXPECT_GT(strong.FindOrThrow<record::warcitybattlejoiner>().winTimes(), 0);
    EXPECT_EQ(Army(strong).cityId() * 10 + Army(strong).status(), village * 10);
    EXPECT_EQ(City(other, village).teamAmt(), 1);
    EXPECT_FALSE(strong.FindOne<row::warbattleteam>() || strong.FindOne<row::warcitybattle>() ||
                 strong.FindOne<row::warcityfight>());
    EXPECT_TRUE(other.FindOne<record::notice>());
    EXPECT_FALSE(elsewhere.FindOne<record::notice>()) << "players of another war get no notice";

    // One mail sums up all of the lord's fights in this siege, with the losses and the result of each fight.
    EXPECT_FALSE(strong.FindOne<record::tempmail>({.exTag = Summary(strong).exTag()}));
    EXPECT_EQ(Summary(strong).status(), BattleResult::Won);
    int64_t lost = 0;
    for (const auto* item :
         strong.All<record::mailitem>({.mailId = Summary(strong).id(), .type = DROP_TYPE::SoldierCost}))
        lost -= item->value();
    EXPECT_EQ(lost, before - Soldiers(strong));
    const auto fights = FightsOfSummary(strong);
    ASSERT_GE(fights.size(), 1u);
    ScopedRecordSource scope(strong);
    const Fight last(fights.back()->id());
    EXPECT_EQ(last.result, BattleResult::Won);
    EXPECT_TRUE(last.own && last.enemy);

    ASSERT_TRUE(RunUntil([&] { return !strong.FindOne<record::battledevote>(); }, 86400))
        << "the records of the battle are deleted at midnight";
    EXPECT_FALSE(strong.FindOne<record::wartempdrop>() || strong.FindOne<record::warcitybattlejoiner>() ||
                 strong.FindOne<record::battledevoterank>());
}

TEST_F(Sieges, AnAllianceTakesACityAfterDeclaringWar) {
    dev::Lord& lord = JoinWarAs("lord", 1, 900);
    ASSERT_EQ(SendRequest(lord, request::War_DeclareWar{.cityId = village}), "您没有加入联盟");
    server.realm.RunTransaction(
        lord, [&] { dev::AddMember(lord, lord.Add<record::guild>({.name = "晨星", .level = 3}), 0); });
    EXPECT_EQ(SendRequest(lord, request::War_DeclareWar{.cityId = 201}), "条件不足")
        << "the first city of an alliance can't be a large one";
    const auto newsOf = [&](const std::string& text) {
        const auto news = lord.All<row::guildtalk>();
        return std::ranges::count_if(news, [&](const row::guildtalk* each) {
            return each->content().find(text) != std::string::npos;
        });
    };
    ASSERT_EQ(SendRequest(lord, request::War_DeclareWar{.cityId = village}), "");
    EXPECT_EQ(newsOf("宣战"), 1);
    EXPECT_NE(SendRequest(lord, request::War_ImmigrantCity{.playerId = 0, .cityId = village}), "");
    ASSERT_EQ(March(lord, village), "");
    ASSERT_TRUE(
        RunUntil([&] { return lord.FindOrThrow<record::warmap>({.cityId = village}).guildId() > 0; }));
    EXPECT_FALSE(lord.FindOne<record::wardeclare>());
    EXPECT_EQ(newsOf("归我们联盟了"), 1);
    EXPECT_EQ(SendRequest(lord, request::War_DeclareWar{.cityId = 101}), "不能对本国的城市宣战");
    ASSERT_EQ(SendRequest(lord, request::War_ImmigrantCity{.playerId = 0, .cityId = village}), "");
    const int64_t coin = lord.FindOrThrow<record::player>().coin();
    RunUntil([] { return false; }, 3600);
    {
        ScopedRecordSource scope(lord);
        const int64_t promised = War().GetWarMapTmpl(village).ore().coin();
        EXPECT_GT(promised, 0);
        EXPECT_EQ(lord.FindOrThrow<record::player>().coin(), coin + promised + dev::Country(lord).coin())
            << "the player gets the city's hourly yield and a share of the country's";
        EXPECT_EQ(lord.FindOrThrow<record::warincome>().coin(), promised + dev::Country(lord).coin())
            << "the record of the income shows the same amount";
    }
    ASSERT_TRUE(RunUntil([&] { return lord.FindOrThrow<record::dsplayercity>().cityWork() == 1; }, 86400))
        << "at midnight the player gets the city's first post";
    EXPECT_GE(lord.FindOrThrow<record::player>().coin(), coin + 500);

    dev::Lord& enemy = JoinWarAs("enemy", 2, 900);  // has no alliance
    const int64_t compatriots = lord.Add<record::guild>({.name = "暮星", .countryId = 2}).id();
    lord.Add<record::wardeclare>({.cityId = village, .guildId = compatriots});
    server.realm.RunTransaction(enemy, [&] {
        dev::SendHome(lord, Army(lord));
        Army(enemy).Set({.cityId = village});
        dev::JoinBattle(enemy, Army(enemy));
    });
    ASSERT_TRUE(RunUntil([&] { return City(lord, village).countryId() == 2; }));
    EXPECT_EQ(lord.FindOrThrow<record::warmap>({.cityId = village}).guildId(), 0)
        << "the alliance loses the city when another country takes it";
    EXPECT_FALSE(lord.FindOne<record::dsplayercity>());
    EXPECT_FALSE(lord.FindOne<record::wardeclare>()) << "the declaration of war ends when the city is taken";
    EXPECT_EQ(newsOf("失去了"), 1);
}

TEST_F(Sieges, HoldingALargeCityPaysByRank) {
    constexpr int64_t castle = 101;
    dev::Lord& lord = JoinWarAs("lord", 1, 900);
    ASSERT_EQ(March(lord, castle), "");
    ASSERT_TRUE(RunUntil([&] { return Army(lord).cityId() == castle && Army(lord).moveEndTime() == 0; }));
    const int64_t silver = lord.FindOrThrow<record::player>().silver();
    dev::RealmView season = dev::ViewOfSeason(server.realm, *lord.RoomOf(dev::Room::Season));
    server.realm.RunTransaction(season, [&] { dev::Attack(season, City(lord, castle), 2, {12011}); });
    ASSERT_TRUE(RunUntil([&] { return City(lord, castle).attackCountry() == 0; }, 7200));
    EXPECT_EQ(City(lord, castle).countryId(), 1);
    ScopedRecordSource scope(lord);
    int64_t promised = 0;
    for (const Drop& drop : TierDrops(BattleRewardTiers(castle), 1))
        if (drop.param == CURRENCY_TYPE::Silver) promised += static_cast<int64_t>(drop.amount);
    EXPECT_GT(promised, 0);
    const int64_t earned = lord.FindOrThrow<record::player>().silver() - silver;
    EXPECT_GE(earned, promised);
    const int64_t report = lord.All<record::mail>().back()->id();
    EXPECT_EQ(lord.FindOrThrow<record::mailitem>({.mailId = report, .param = int64_t{CURRENCY_TYPE::Silver}})
                  .value(),
              earned)
        << "the report lists the whole income";
}

TEST_F(Sieges, AFightCanBeWatchedRightAfterTheGateHasFallen) {
    constexpr int64_t castle = 112;
    dev::Lord& lord = JoinWarAs("lord", 1, 900);
    dev::RealmView season = dev::ViewOfSeason(server.realm, *lord.RoomOf(dev::Room::Season));
    server.realm.RunTransaction(season, [&] { dev::Attack(season, City(lord, castle), 2, {12011}); });
    ASSERT_TRUE(lord.FindOne<row::warcitygatebattle>());
    City(lord, castle).Set({.durable = 1});
    ASSERT_TRUE(RunUntil([&] { return lord.FindOne<row::warcitybattle>({.cityId = castle}) != nullptr; }));
    EXPECT_TRUE(lord.FindOne<row::warcityfight>());
}

TEST_F(Sieges, AShadowNeedsSilverAndATeamInItsCity) {
    dev::Lord &lord = JoinWarAs("lord", 1, 100), &enemy = JoinWarAs("enemy", 2, 1);
    lord.FindOrThrow<record::player>().Set({.silver = 100});
    for (auto* type : lord.All<record::soldier>()) type->Set({.star = 2});
    EXPECT_NE(CastShadow(lord, village), "") << "a shadow needs a team in the city";
    ASSERT_EQ(CastShadow(lord, 1), "");
    EXPECT_NE(CastShadow(lord, 1), "") << "each team leaves one shadow";
    EXPECT_EQ(lord.FindOrThrow<record::player>().silver(), 0);
    EXPECT_GT(lord.FindOrThrow<record::warjoiner>().devote(), 0);
    EXPECT_EQ(lord.All<record::dsArmyteamsoldier>().size(),
              lord.All<record::teamsoldier>({.teamId = Team(lord).id()}).size());
    ASSERT_EQ(SendRequest(lord, request::War_CityShadowDestroy{.cityId = 1, .pos = 1}), "");
    EXPECT_FALSE(lord.FindOne<record::warcityshadow>() || lord.FindOne<row::dsArmyteam>() ||
                 lord.FindOne<record::dsArmyteamsoldier>());

    ASSERT_EQ(SendRequest(enemy, request::War_VisitJoinerArmy{.playerId = lord.playerId()}), "");
    EXPECT_EQ(enemy.All<record::visitteam>().size(), lord.All<record::team>().size());
    EXPECT_EQ(enemy.FindOrThrow<record::visitteamsoldier>().star(), 2);
}

// Posted teams (shadows, and the teams of castellans) fight with the hero's skills, talents and equipment and
// with the soldiers' stars, like the teams themselves.
TEST_F(Sieges, PostedTeamsFightLikeTheTeamsThemselves) {
    dev::Lord &lord = JoinWarAs("lord", 1, 900), &other = JoinWarAs("other", 2, 10);
    lord.FindOrThrow<record::player>().Set({.silver = 100});
    const int64_t hero = Team(lord).heroId();
    lord.Add<record::heroskill>({.heroId = hero, .pos = 1, .tmplId = 64501, .level = 7});
    lord.Add<record::herotalent>({.heroId = hero, .tmplId = 30011, .hTmplId = 30012});
    for (auto* type : lord.All<record::soldier>()) type->Set({.star = 3});
    for (auto* slot : lord.All<record::teamsoldier>()) slot->Set({.level = 8});
    const auto told = [&](const script::Table& team) {
        return Serialize.serialize(Battles().TeamInfoForSaving(team));
    };
    const auto own = [&](const dev::Row& team) {
        ScopedRecordSource scope(lord);
        return told(CombatTeams().GetTeamInfoByData(team.id()));
    };
    const auto posted = [&](const std::vector<script::Table>& teams) {
        return teams.empty() ? "" : told(teams.front());
    };
    const std::string whole = own(Team(lord));
    ASSERT_NE(whole.find("64501"), std::string::npos);

    ASSERT_EQ(CastShadow(lord, 1), "");
    {
        ScopedRecordSource scope(lord);
        EXPECT_EQ(posted(dev::TeamsOfPostedArmy(lord.FindOrThrow<record::warcityshadow>().dsArmyId())),
                  whole);
    }
    dev::GiveFief(lord, 1);
    ASSERT_EQ(SendRequest(lord, request::War_CastellanFight{.playerId = lord.playerId(), .cityId = 1}), "");
    {
        ScopedRecordSource others(other);
        EXPECT_EQ(posted(dev::CastellanTeams(-1)), whole);
        const script::Table told = Battles().TeamInfoForSaving(
                                CombatTeams().GetTeamInfoListByWarcastellan(-1).front()),
                            team = script::ReadLiteral(whole).AsTable();
        const auto skills = [](const script::Table& owner) {
            std::multiset<std::pair<int64_t, int64_t>> list;
            for (const script::Entry& skill : owner.Sub("skills").Entries())
                list.emplace(skill.value.AsTable().Int("template"), skill.value.AsTable().Int("level"));
            return list;
        };
        EXPECT_EQ(skills(told.Sub("heroInfo")), skills(team.Sub("heroInfo")))
            << "other players see all skills of the team";
        EXPECT_EQ(skills(told.Sub("soldiers").Sub(1).Sub("info")),
                  skills(team.Sub("soldiers").Sub(1).Sub("info")));
    }
    auto& shadow = lord.FindOrThrow<record::dsArmyteamsoldier>();
    shadow.Set({.amount = 40});  // the other soldiers fell
    ScopedRecordSource scope(lord);
    const script::Table left =
        dev::TeamsOfPostedArmy(lord.FindOrThrow<record::warcityshadow>().dsArmyId()).front();
    EXPECT_EQ(left.Sub("soldiers").Sub(1).Number("count"), 40);
    EXPECT_LT(left.Number("fightPower"),
              CombatTeams().GetTeamInfoByData(Team(lord).id()).Number("fightPower"));
}

TEST_F(Sieges, ContinueAfterTheServerWasKilled) {
    const std::string file = testing::TempDir() + std::to_string(getpid()) + "killed.realm",
                      copy = file + "2";
    const auto forget = [&] {
        for (const std::string& name : {file, copy})
            for (const char* part : {"", "-wal", "-shm"}) std::filesystem::remove(name + part);
    };
    forget();
    server.worldFile = std::make_unique<dev::WorldFile>(server.realm, file);
    dev::Lord& lord = JoinWarAs("lord", 1, 900);
    ASSERT_EQ(March(lord, village), "");
    // Returns whether the siege goes on in a new server with a copy of the file.
    const auto goesOn = [&] {
        server.worldFile->Save();
        for (const char* part : {"", "-wal"})
            std::filesystem::copy_file(file + part, copy + part,
                                       std::filesystem::copy_options::overwrite_existing);
        dev::Server next(0, copy);
        dev::Lord& same = next.realm.FindOrThrow(lord.playerId());
        EXPECT_EQ(City(same, village).countryId(), 0);
        return RunUntil(next.realm,
                        [&] { return City(same, village).countryId() == 1 && Army(same).status() == 0; });
    };
    EXPECT_TRUE(goesOn()) << "the march must go on after the server was killed";
    ASSERT_TRUE(RunUntil([&] { return City(lord, village).attackCountry() == 1; }));
    EXPECT_TRUE(goesOn()) << "the siege must go on after the server was killed";
    forget();
}

TEST_F(Sieges, EndIfNobodyCanFight) {
    dev::Lord& lord = JoinWarAs("lord", 1, 900);
    ASSERT_EQ(March(lord, village), "");
    ASSERT_TRUE(RunUntil([&] { return City(lord, village).attackCountry() == 1; }));
    for (const char* rows : {"hero", "teamsoldier", "warbattleteamsoldier"}) lord.DeleteAll(rows);
    const int errors = base::ErrorCount();
    ASSERT_TRUE(RunUntil([&] { return City(lord, village).status() == 0; }, 600));
    EXPECT_GT(base::ErrorCount(), errors);
    EXPECT_EQ(City(lord, village).countryId(), 0);
    EXPECT_EQ(Army(lord).status(), 0) << "the team is free after the battle";
}

TEST_F(Sieges, ADefeatEndsTheBattleAndTheTeamRevives) {
    dev::Lord& weak = JoinWarAs("weak", 1, 5);
    ASSERT_EQ(March(weak, village), "");
    ASSERT_TRUE(RunUntil([&] { return Army(weak).deadTime() > 0; }));
    EXPECT_EQ(Army(weak).cityId(), 1);
    EXPECT_EQ(City(weak, village).teamAmt(), 0) << "the beaten team has left the city";
    EXPECT_TRUE(RunUntil([&] { return City(weak, village).attackCountry() == 0; }, 30));
    EXPECT_EQ(City(weak, village).countryId(), 0);
    EXPECT_NE(March(weak, village), "");
    EXPECT_TRUE(RunUntil([&] { return Army(weak).deadTime() == 0 && Team(weak).status() == 0; }));
}

TEST_F(Sieges, TeamsThatComeTooLateReturnUnharmed) {
    dev::Lord &quick = JoinWarAs("quick", 2, 900), &late = JoinWarAs("late", 1, 900);
    for (dev::Lord* lord : {&quick, &late})
        server.realm.RunTransaction(*lord, [&] {
            Army(*lord).Set({.cityId = village});
            dev::JoinBattle(*lord, Army(*lord));
        });
    ASSERT_TRUE(RunUntil([&] { return City(late, village).countryId() == 2; }));
    EXPECT_EQ(Army(late).deadTime(), 0);
    EXPECT_GT(Army(late).moveEndTime(), 0);
    EXPECT_TRUE(RunUntil([&] { return Army(late).cityId() == 1 && Team(late).status() == 0; }));
}

TEST_F(Sieges, ANewTeamStartsInTheCapitalWithItsLeader) {
    dev::Lord& lord = JoinWarAs("late", 1, 50);
    lord.FindOrThrow<record::homebuilding>({.tmplId = 107}).Set({.level = 4});
    for (int64_t leader : {312, 212}) {  // the second leader replaces the first one
        const int64_t hero = lord.Add<record::hero>({.tmplId = leader, .level = 1}).id();
        ASSERT_EQ(SendRequest(lord, request::Team_Create{.heroId = hero, .pos = 2}), "");
        const auto* army = lord.FindOne<record::wararmy>(
            {.teamId = lord.FindOrThrow<record::team>({.pos = 2}).id(), .armyPlayerId = lord.playerId()});
        ASSERT_TRUE(army);
        EXPECT_EQ(army->cityId(), 1);
        EXPECT_EQ(army->heroTmplId(), leader);
    }
}

TEST_F(Sieges, TeamsInACityDefendIt) {
    dev::Lord &owner = JoinWarAs("owner", 1, 900), &enemy = JoinWarAs("enemy", 2, 30);
    for (auto* slot : owner.All<record::teamsoldier>()) slot->Set({.level = 7});
    for (auto* type : owner.All<record::soldier>()) type->Set({.star = 2});
    ASSERT_EQ(March(owner, village), "");
    ASSERT_TRUE(RunUntil([&] { return City(owner, village).countryId() == 1; }));
    ASSERT_TRUE(RunUntil([&] { return City(owner, village).safeEndTime() < owner.Now(); }));
    auto& army = Army(enemy);  // the army stands next to the city
    army.Set({.cityId = 1, .pathKey = 1 << 12 | village, .moveEndTime = enemy.Now() + 1});
    ASSERT_TRUE(RunUntil([&] { return owner.FindOrThrow<row::dsplayerinfo>().underAttack() == 1; }, 60));
    EXPECT_EQ(Army(owner).status(), -1);
    const auto& shown = owner.FindOrThrow<row::warbattleteam>({.armyPlayerId = owner.playerId()});
    const auto& soldiers = owner.FindOrThrow<record::warbattleteamsoldier>({.teamId = shown.id()});
    EXPECT_EQ(soldiers.level() * 10 + soldiers.star(), 72)
        << "soldiers in a battle have the level and the stars of their own team";
    ASSERT_TRUE(RunUntil([&] { return owner.FindOrThrow<row::dsplayerinfo>().underAttack() == 0; }));
    EXPECT_EQ(City(owner, village).countryId(), 1);
    EXPECT_GT(Army(enemy).deadTime(), 0);
    EXPECT_EQ(Army(owner).status(), 0);
}

TEST_F(Sieges, AnEmptyTeamJoinsTheDefenceOnceItIsFilled) {
    dev::Lord& owner = JoinWarAs("owner", 1, 900);
    constexpr int64_t capital = 1;
    const int64_t second = SecondTeam(owner, 100);
    for (auto* slot : owner.All<record::teamsoldier>({.teamId = Team(owner).id()})) slot->Set({.amount = 0});
    auto& other = owner.FindOrThrow<record::wararmy>({.teamId = second});
    other.Set({.cityId = 101});
    server.realm.RunTransaction(owner, [&] {
        dev::RealmView season = dev::ViewOfSeason(server.realm, *owner.RoomOf(dev::Room::Season));
        dev::Attack(season, City(owner, capital), 0, {War().GetWarCityArmyTmpl(village).Sub(1).teamId()});
    });
    ASSERT_EQ(Army(owner).status(), 0);
    const auto teleport = [&](const std::vector<int64_t>& teams) {
        return SendRequest(
            owner, request::War_TransArmy{.playerId = owner.playerId(), .cityId = capital, .teamIds = teams});
    };
    for (auto* slot : owner.All<record::teamsoldier>({.teamId = Team(owner).id()}))
        slot->Set({.amount = 900});
    constexpr int64_t gold = 100;
    owner.FindOrThrow<record::player>().Set({.gold = gold});
    EXPECT_NE(teleport({second, second}), "") << "a team that is named twice is refused";
    ASSERT_EQ(teleport({Team(owner).id(), second}), "");
    EXPECT_EQ(Army(owner).status(), -1);
    EXPECT_EQ(other.status(), -1);
    EXPECT_EQ(gold - owner.FindOrThrow<record::player>().gold(), 2 * LogicGlobalDef.Int("War_TransTeamGold"))
        << "each team has its price";
    EXPECT_EQ(City(owner, 101).teamAmt(), 0);
    auto& info = owner.FindOrThrow<row::dsplayerinfo>();
    EXPECT_EQ(info.underAttack(), 1);
    server.realm.RunTransaction(owner, [&] { dev::LeaveWar(owner); });
    EXPECT_EQ(info.underAttack(), 0) << "the alarm ends when the player leaves the war";
}

TEST_F(Sieges, AShadowKeepsItsLosses) {
    dev::Lord &owner = JoinWarAs("owner", 1, 900), &enemy = JoinWarAs("enemy", 2, 30);
    owner.FindOrThrow<record::player>().Set({.silver = 1000});
    ASSERT_EQ(March(owner, village), "");
    ASSERT_TRUE(RunUntil([&] { return City(owner, village).countryId() == 1; }));
    ASSERT_EQ(CastShadow(owner, village), "");
    ASSERT_EQ(March(owner, 1), "");
    ASSERT_TRUE(RunUntil([&] { return City(owner, village).safeEndTime() < owner.Now(); }));
    const auto attack = [&] {
        auto& army = Army(enemy);
        army.Set({.cityId = 1, .pathKey = 1 << 12 | village, .moveEndTime = enemy.Now() + 1});
        ASSERT_TRUE(RunUntil([&] { return City(owner, village).attackCountry() != 0; }, 60));
    };
    const auto sum = [&](const char* tag, const char* field, const dev::Fields& filter = {}) {
        int64_t all = 0;
        for (const dev::Row* stack : owner.All(tag, filter)) all += stack->Int(field);
        return all;
    };
    for (auto* stack : owner.All<record::dsArmyteamsoldier>()) stack->Set({.amount = 3000});
    const int64_t whole = sum("dsArmyteamsoldier", "amount");
    for (auto* slot : enemy.All<record::teamsoldier>())
        slot->Set({.amount = 900});  // enough to beat the garrison
    attack();
    ASSERT_TRUE(RunUntil([&] { return City(owner, village).attackCountry() == 0; }));
    const int64_t dead = sum("dsArmyteamsoldier", "deadAmt");
    EXPECT_GT(dead, 0);
    EXPECT_EQ(sum("dsArmyteamsoldier", "amount"), whole)
        << "the losses are included, since the card compares both numbers";
    ASSERT_TRUE(RunUntil([&] { return Army(enemy).deadTime() == 0; }));
    for (auto* slot : enemy.All<record::teamsoldier>()) slot->Set({.amount = 30});
    attack();
    const auto& shadow = owner.FindOrThrow<row::warbattleteam>({.armyPlayerId = owner.playerId()});
    EXPECT_EQ(sum("warbattleteamsoldier", "amount", {{"teamId", shadow.id()}}), whole - dead);
}

TEST_F(Sieges, BarriersFallForTheCountryExceptThoseOfTheCapital) {
    dev::Lord &lord = JoinWarAs("lord", 1, 4000), &comrade = JoinWarAs("comrade", 1, 10),
              &stranger = JoinWarAs("stranger", 2, 10);
    constexpr int64_t capitals = 1 << 12 | 104, inland = 111 << 12 | 114;
    const auto clear = [&](int64_t road) {
        Army(lord).Set({.cityId = road >> 12});
        ASSERT_EQ(AttackBarrier(lord, road), "");
        EXPECT_EQ(Team(lord).status(), 6);
        EXPECT_EQ(comrade.FindOne<record::warpathbreakarmy>() != nullptr, road == inland);
        ASSERT_TRUE(RunUntil([&] { return !lord.FindOne<record::warpathbreakarmy>(); }, 60));
        EXPECT_TRUE(lord.FindOne<row::warpathbreak>({.pathKey = road, .own = 1}));
        EXPECT_EQ(Team(lord).status(), 0);
    };
    Army(stranger).Set({.cityId = capitals >> 12});
    for (auto* stack : stranger.All<record::teamsoldier>()) stack->Set({.amount = 0});
    EXPECT_NE(AttackBarrier(stranger, capitals), "") << "a team without soldiers can't clear the road";
    clear(capitals);
    EXPECT_FALSE(comrade.FindOne<row::warpathbreak>())
        << "every player must clear the roads of the capital first";
    {
        ScopedRecordSource scope(lord);
        const BattleReport report(lord.All<record::mail>().back()->id());
        EXPECT_TRUE(report.won && report.CanReplay());
        EXPECT_FALSE(report.resources.empty());
    }
    clear(inland);
    EXPECT_TRUE(comrade.FindOne<row::warpathbreak>({.pathKey = inland, .own = 0}));
    EXPECT_FALSE(stranger.FindOne<row::warpathbreak>());
    dev::Lord& late = JoinWarAs("late", 1, 10);
    EXPECT_EQ(late.All<row::warpathbreak>().size(), 1u);
    EXPECT_TRUE(late.FindOne<row::warpathbreak>({.pathKey = inland, .newOpen = 0, .own = 0}));
}

TEST_F(Sieges, ACastellansSeatIsWonAndEnds) {
    dev::Lord& lord = JoinWarAs("lord", 1, 3000);
    const request::War_CastellanFight challenge{.playerId = lord.playerId(), .cityId = 1};
    EXPECT_NE(SendRequest(lord, challenge), "") << "a castellan needs a fief in the city";
    dev::GiveFief(lord, 1);
    SecondTeam(lord, 3000);  // two of three fights must be won
    constexpr int64_t marches = 258;
    Team(lord).Set({.status = marches});
    const int64_t soldiers = Soldiers(lord);
    ASSERT_EQ(SendRequest(lord, challenge), "");
    ASSERT_TRUE(RunUntil([&] { return lord.FindOrThrow<record::warjoiner>().castellanCityId() == 1; }, 60));
    EXPECT_EQ(Soldiers(lord), soldiers) << "a challenge costs no soldiers";
    const int64_t honor = lord.FindOrThrow<record::player>().honor();
    EXPECT_TRUE(RunUntil([&] { return lord.FindOrThrow<record::player>().honor() > honor; }, 1800))
        << "a castellan has an income";
    EXPECT_EQ(City(lord, 1).castellanName(), lord.FindOrThrow<record::player>().name());
    ASSERT_TRUE(
        RunUntil([&] { return lord.FindOrThrow<record::warjoiner>().castellanCityId() == 0; }, 36100));
    EXPECT_FALSE(lord.FindOne<row::warcastellan>() || lord.FindOne<row::warcastellanteam>());
}

TEST_F(Sieges, AnAssassinWhoLeavesTheWarBlocksNoOther) {
    constexpr int64_t castle = 212;
    dev::Lord &lord = JoinWarAs("lord", 1, 900), &other = JoinWarAs("other", 1, 900);
    for (dev::Lord* attacker : {&lord, &other}) {
        Army(*attacker).Set({.cityId = castle});
        server.realm.RunTransaction(*attacker, [&] { dev::JoinBattle(*attacker, Army(*attacker)); });
    }
    const auto assassinate = [&](dev::Lord& who) {
        return SendRequest(who,
                           request::War_Assasin{.playerId = who.playerId(),
                                                .teamId = Team(who).id(),
                                                .battleId = who.FindOrThrow<row::warcitygatebattle>().id()});
    };
    ASSERT_EQ(assassinate(lord), "");
    server.realm.RunTransaction(lord, [&] { dev::LeaveWar(lord); });
    RunUntil([] { return false; }, LogicGlobalDef.Int("War_WarCityGateTime"));
    EXPECT_FALSE(other.FindOne<row::warcityfight>());
    EXPECT_EQ(assassinate(other), "");
}

TEST_F(Sieges, LeavingTheWarGivesUpTheCastellansSeat) {
    dev::Lord &lord = JoinWarAs("lord", 1, 10), &other = JoinWarAs("other", 1, 10);
    other.Add<row::warcastellan>(
        {.cityId = 1, .armyPlayerId = lord.playerId(), .endTime = other.Now() + 36000});
    City(other, 1).Set({.castellanName = "lord"});
    server.realm.RunTransaction(lord, [&] { dev::LeaveWar(lord); });
    EXPECT_FALSE(other.FindOne<row::warcastellan>());
    EXPECT_EQ(City(other, 1).castellanName(), "");
}

TEST_F(Sieges, TheMostActiveMemberKeepsThePostOnSunday) {
    dev::Lord &idle = JoinWarAs("idle", 1, 10), &busy = JoinWarAs("busy", 1, 10);
    server.realm.RunTransaction(idle, [&] {
        auto& guild = idle.Add<record::guild>({.name = "晨星", .level = 3});
        idle.FindOrThrow<record::warmap>({.cityId = village}).Set({.guildId = guild.id()});
        for (dev::Lord* member : {&idle, &busy}) {
            dev::AddMember(*member, guild, 0);
            member->Add<record::dsplayercity>({.memPlayerId = member->playerId(), .cityId = village});
        }
    });
    dev::MembershipOf(busy)->Set({.weekDevote = 100});
    server.realm.timeOffset += 7 * 86400 / 2;  // from Wednesday noon past Sunday
    server.realm.Advance();
    EXPECT_EQ(dev::MembershipOf(busy)->weekDevote(), 0);
    EXPECT_EQ(busy.FindOrThrow<record::dsplayercity>({.memPlayerId = busy.playerId()}).cityWork(), 1);
}
