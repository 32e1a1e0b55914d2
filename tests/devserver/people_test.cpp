// Lords that the server plays, beside a player who is online for an hour.
#include "config/warmap.h"
#include "devserver/people.h"
#include "record/alliance.h"
#include "record/army.h"
#include "record/city.h"
#include "record/country.h"
#include "record/mail.h"
#include "record/social.h"
#include "record/warmap.h"
#include "record/world.h"
#include "row/own.h"
#include "row/player.h"
#include "row/season.h"

#include "base/files.h"
#include "base/log.h"
#include "devserver/economy.h"
#include "devserver/features/alliance.h"
#include "devserver/features/chat.h"
#include "devserver/features/citybattle.h"
#include "devserver/features/feeds.h"
#include "devserver/features/mail.h"
#include "devserver/features/warseason.h"
#include "devserver/grow.h"
#include "devserver/markup.h"
#include "devserver/played.h"
#include "devserver/servertest.h"
#include "message/country.h"
#include "message/player.h"
#include "message/social.h"
#include "native/tags/people.h"
#include "rules/social/alliancemanager.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/cityattack.h"
#include "script/script.h"

namespace {

using namespace dev;

struct ServerLords : ServerTest {};

}  // namespace

TEST_F(ServerLords, TalkAnswerAndApplyWhileAPlayerIsThere) {
    Server server;
    Realm& realm = server.realm;
    AddServerLords(realm);
    Lord& player = server.FindOrCreateLord("lord");
    std::set<int64_t> marched;
    auto pass = [&](int minutes) {
        for (int i = 0; i < minutes; ++i) {
            clock.Advance(60);
            realm.Advance();
            for (const auto* army : player.All<record::wararmy>())
                if (army->pathKey()) marched.insert(army->armyPlayerId());
        }
    };
    auto places = [&] {
        int64_t held = 0;
        for (Lord* lord : realm.Lords())
            if (lord->FindOne<row::played>())
                held += std::ssize(lord->All<record::building>()) -
                        std::ssize(lord->All<record::building>({.status = 0}));
        return held;
    };
    const size_t said = player.All<record::talk>().size();
    pass(30);
    EXPECT_EQ(player.All<record::talk>().size(), said)
        << "the server's lords talk only while a player is there";

    Listener device(player);
    const auto arrive = [&] {
        player.listener = &device;
        Server::HandleLogin(player);
    };
    arrive();
    ASSERT_EQ(FoundAlliance(player), "");
    ASSERT_EQ(SendRequest(player, TqrNetMsg(MSG_TAG::Guild_Change).Write(1).Write(5).Write(1).Write(0)),
              "");  // players must apply to join
    const size_t letters = player.All<record::mail>().size();
    ASSERT_EQ(SendRequest(player, dev::LetterTo("白鹿", "一起打仗吗？")), "");
    pass(15);
    EXPECT_GE(player.All<record::talk>().size(), said + 4);
    EXPECT_EQ(player.All<record::mail>().size(), letters + 1);
    EXPECT_EQ(player.All<record::mail>().back()->param(), "白鹿");
    const auto applied = [&] {
        return player
            .All<record::guildapply>({.guildId = player.FindOrThrow<record::guild>({.tinyName = "NEW"}).id()})
            .size();
    };
    EXPECT_GE(applied(), 1u);
    EXPECT_LE(applied(), 3u);
    EXPECT_GE(marched.size(), 3u);
    const int64_t conquered = places();
    Give(player, {{DROP_TYPE::Item, 100, 1}});
    ASSERT_EQ(SendRequest(player, request::Country_RedCreate{.playerId = player.playerId()}), "");
    pass(45);
    EXPECT_EQ(player.All<record::mail>({.param = "白鹿"}).size(), 1u) << "a letter is answered once";
    EXPECT_GE(player.All<record::countryRedTaken>().size(), 10u) << "the server's lords find the red packet";
    EXPECT_GT(places(), conquered) << "the server's lords conquer places in their lands";
    const int64_t devotion = player.FindOrThrow<record::warjoiner>().devote();
    const auto helps = [&] { return SendRequest(player, request::Country_HelpAllMember()) == ""; };
    bool hasHelped = helps();
    for (int i = 0; i < 18 && !hasHelped; ++i) pass(10), hasHelped = helps();
    EXPECT_TRUE(hasHelped) << "the server's lords build, so a player can help them";
    EXPECT_GT(player.FindOrThrow<record::warjoiner>().devote(), devotion);
    const auto* king = player.FindOne<record::warCountryServant>({.tmplId = 1});
    ASSERT_TRUE(king) << "one of the server's lords is king";
    const std::string writer = king->playerName();
    const size_t written = player.All<record::mail>({.param = writer}).size();
    ASSERT_EQ(SendRequest(player, request::War_ServantApply()), "");
    pass(20);
    EXPECT_TRUE(player.FindOne<record::warCountryServant>({.warPlayerId = player.playerId()}))
        << "the king gives posts";
    EXPECT_EQ(player.All<record::mail>({.param = writer}).size(), written + 1)
        << "the king sends one letter, and no thanks for a letter that the player never wrote";
    player.listener = nullptr;
    clock.Advance(static_cast<double>(player.DayOf(player.Now()) + 20 * 3600 - player.Now()));
    realm.Advance();
    arrive();
    const auto found = [&] { return player.FindOrThrow<row::cityjewelstatus>().bigJewelValue(); };
    for (int i = 0; i < 6 && !found(); ++i) pass(10);
    EXPECT_GT(found(), 0) << "the server's lords look for jewels on Wednesdays";
    pass(60);
    std::set<std::string> heard;
    for (const auto* line : player.All<record::talk>({.type = 1}))
        if (line->time() > player.Now() - 3600)
            EXPECT_TRUE(heard.insert(line->content()).second) << line->content();
    EXPECT_GT(heard.size(), 20u);
    player.listener = nullptr;
}

// One of the lords that the server plays soon answers with a fitting line.
TEST_F(ServerLords, AnswerPlayers) {
    Server server;
    AddServerLords(server.realm);
    Lord& player = server.FindOrCreateLord("lord");
    Listener device(player);
    player.listener = &device;
    Server::HandleLogin(player);
    const std::string file = base::TheFiles().FullPath("ui") + "/../../devserver/people.lua";
    const script::Table people =
        script::Evaluate(base::Files::ReadPath(file).value_or(""), "people.lua").AsTable();
    // Returns whether one of the server's lords says one of the lines for `occasion` within a minute.
    const auto hears = [&](const char* tag, const char* occasion) {
        const size_t before = player.All(tag).size();
        for (int i = 0; i < 12; ++i) {
            clock.Advance(5);
            server.realm.Advance();
        }
        const auto lines = people.Sub("lines").Sub(occasion).Entries();
        const auto said = player.All(tag);
        return std::any_of(said.begin() + std::min(before, said.size()), said.end(), [&](const Row* line) {
            return std::ranges::any_of(lines, [&](const script::Entry& text) {
                return line->Text("content").starts_with(text.value.Text());
            });
        });
    };
    for (const auto& [words, occasion] :
         {std::pair("Hi all", "greeting"), {"大家好", "greeting"}, {"Where is stone?", "question"}}) {
        ASSERT_EQ(SendRequest(player, request::Talk_Send{.type = 3, .icon = "", .text = words}), "");
        EXPECT_TRUE(hears("talk", occasion)) << words;
    }
    const auto isPraisedAs = [&](int64_t title, const std::string& name) {
        server.realm.RunTransaction(player, [&] {
            player.FindOrThrow<row::greeted>().Set({.title = 0});
            player.FindOrThrow<record::warjoiner>().Set({.workId = title});
        });
        for (int i = 0; i < 5; ++i) hears("talk", "title");
        return std::ranges::any_of(player.All<record::talk>(), [&](const record::talk* line) {
            return line->content().find(name) != std::string::npos;
        });
    };
    EXPECT_FALSE(isPraisedAs(1, "平民")) << "nobody is praised as a commoner";
    EXPECT_TRUE(isPraisedAs(2, "骑士"));

    Lord& ally = RequireLordNamed(server.realm, "Matilda");
    server.realm.RunTransaction(player, [&] { AddMember(player, *AllianceOf(ally), AllianceRank::Member); });
    auto& building = ally.FindOrThrow<record::homebuilding>({.tmplId = 102});
    server.realm.RunTransaction(ally, [&] {
        building.Set({.upgradeTime = ally.Now() + 7200});
        RequestBuildingHelp(ally, building);
    });
    ASSERT_EQ(SendRequest(player, request::Country_HelpAllMember()), "");
    EXPECT_TRUE(hears("guildtalk", "thanks"));

    ASSERT_EQ(SendRequest(player, dev::LetterTo("Matilda", "Where is stone?")), "");
    ASSERT_EQ(SendRequest(player, request::Base_Name{.name = "Wanderer", .isRename = true}), "");
    player.listener = nullptr;
    clock.Advance(60);
    server.realm.Advance();
    EXPECT_TRUE(player.FindOne<record::mail>({.param = "Matilda"}))
        << "the letter is answered under the new name while the player is away";
}

// A country attacks the city that its king, here the player, has marked.
TEST_F(ServerLords, FollowTheirKingToWar) {
    Server server;
    AddServerLords(server.realm);
    Lord& player = server.FindOrCreateLord("lord");
    Listener device(player);
    player.listener = &device;
    Server::HandleLogin(player);
    request::War_ServantFight claim{.teamIds = {}};
    for (const auto* team : player.All<record::team>()) claim.teamIds.push_back(team->id());
    ASSERT_EQ(Server::SendRequest(player, claim), "");
    const int64_t country = player.FindOrThrow<row::dsplayerinfo>().countryId();
    int64_t target = 0;
    size_t farthest = 0;
    {
        ScopedRecordSource scope(player);
        for (const auto* city : player.All<record::warcity>()) {
            const int64_t id = city->cityId();
            const auto way = War().GetMovePath(War().GetPlayerHomeCityIdNew(), id, country);
            if (!way || city->countryId() == country || War().IsLostCity(id) || way->size() <= farthest)
                continue;
            if (WhyNotAttack(*city, country).empty()) target = id, farthest = way->size();
        }
    }
    ASSERT_GT(farthest, 1u) << "no distant city is left to mark, and near ones are attacked anyway";
    ASSERT_EQ(SendRequest(player, request::War_ServantSignCity{.markedCityId = 0, .cityId = target}), "");
    const auto isAttacked = [&] {
        return player.FindOrThrow<record::warcity>({.cityId = target}).attackCountry() == country;
    };
    for (int i = 0; i < 60 && !isAttacked(); ++i) {
        clock.Advance(10);
        server.realm.Advance();
    }
    EXPECT_TRUE(isAttacked()) << target;

    const int64_t held = player.FindOrThrow<record::warcity>({.countryId = country}).cityId();
    const std::string city = War().GetWarMapTmpl(held).name();
    const auto cheers = [&] {
        const auto said = player.All<record::talk>({.type = 3});
        return std::ranges::count_if(said, [&](const record::talk* line) {
            return line->content().find("city=" + city) != std::string::npos;
        });
    };
    Proclaim(server.realm, ConquestNews(country, held));
    for (int i = 0; i < 25; ++i) {
        clock.Advance(10);
        server.realm.Advance();
    }
    EXPECT_EQ(cheers(), 1) << "a victory is cheered once";
    player.listener = nullptr;
}

// The player stays away for five days.
TEST_F(ServerLords, ContinueTheWarWithoutPlayers) {
    Server server;
    AddServerLords(server.realm);
    Lord& player = server.FindOrCreateLord("lord");
    const auto holders = [&] {
        std::map<int64_t, int64_t> held;
        for (const auto* city : player.All<record::warcity>()) held[city->cityId()] = city->countryId();
        return held;
    };
    std::set<int64_t> changed;
    auto before = holders();
    for (int today = 0; today < 5; ++today) {
        clock.Advance(86400);
        server.realm.Advance();
        for (auto now = holders(); const auto& [city, holder] : now)
            if (holder != std::exchange(before[city], holder)) changed.insert(city);
    }
    EXPECT_GT(changed.size(), 5u);
    EXPECT_LT(changed.size(), before.size() / 3) << "most cities are left for the player to conquer";
}

TEST_F(ServerLords, KeepPaceWithTheOnlyPlayer) {
    Server server;
    AddServerLords(server.realm);
    Lord& player = server.FindOrCreateLord("lord30");
    const auto powerOf = [](Lord* lord) { return Profile(*lord).teamFightPowerHistroy(); };
    const auto others = [&] {
        auto lords = LordsOf(player);
        std::erase(lords, &player);
        return lords;
    };
    for (int evening = 0; evening < 2; ++evening) {
        Listener device(player);
        player.listener = &device;
        Server::HandleLogin(player);
        for (int minutes = 0; minutes < 10; ++minutes) clock.Advance(60), server.realm.Advance();
        player.listener = nullptr;
        if (evening == 0)
            EXPECT_LT(powerOf(others().front()), 0.1 * powerOf(&player))
                << "a player who comes from a smaller war is much weaker at first";
        clock.Advance(86400);
        server.realm.Advance();
    }
    int ahead = 0;
    for (Lord* other : others()) {
        const double share = static_cast<double>(powerOf(other)) / static_cast<double>(powerOf(&player));
        EXPECT_GT(share, 0.5);
        EXPECT_LT(share, 1.4);
        ahead += share > 1;
    }
    EXPECT_GT(others().size(), 20u);
    EXPECT_LT(ahead, 10);
}

// Demo accounts are placed into one country after the other, however full it is.
TEST_F(ServerLords, LeaveRoomForLaterPlayers) {
    Server server;
    AddServerLords(server.realm);
    for (int i = 0; i < 20; ++i)
        EXPECT_EQ(server.FindOrCreateLord("lord of tower " + std::to_string(i))
                      .FindOrThrow<row::dsplayerinfo>()
                      .countryId(),
                  i % 3 + 1)
            << i;
}

TEST_F(ServerLords, KeepTheirAlliesAndGiveEachPlayerCompatriots) {
    Server server;
    AddServerLords(server.realm);
    std::vector<std::unique_ptr<Listener>> devices;
    std::vector<int64_t> countries;
    for (const auto& [name, level] : {std::pair("new first", 5), {"new second", 30}}) {
        Lord& player = server.FindOrCreateLord(name);
        server.realm.RunTransaction(player, [&, level = level] { GoToWar(player, level, 1); });
        devices.push_back(std::make_unique<Listener>(player));
        player.listener = devices.back().get();
        countries.push_back(std::ssize(player.All<record::camCountryInfo>()));
    }
    ASSERT_EQ(countries, (std::vector<int64_t>{3, 6}));
    std::vector<Lord*> exiles = server.realm.Lords();
    std::erase_if(exiles, [](Lord* lord) { return !lord->FindOne<row::played>({.wakes = 0, .sleeps = 24}); });
    exiles.resize(2);
    for (Lord* exile : exiles)
        server.realm.RunTransaction(*exile, [&] {
            LeaveWar(*exile);
            EnterSeason(*exile, *server.FindOrCreateLord("new second").RoomOf(Room::Season));
            JoinWar(*exile, 5);
        });
    Lord &first = server.FindOrCreateLord("new first"), &second = server.FindOrCreateLord("new second");
    server.realm.RunTransaction(first, [&] {
        AddMember(first, first.FindOrThrow<record::guild>({.tinyName = "STR"}), AllianceRank::Member);
    });
    const auto beside = [](Lord& player, const std::function<bool(Lord&, Lord&)>& counts) {
        std::set<Lord*> comrades;
        for (Lord* lord : LordsOf(player))
            if (lord->FindOne<row::played>() && counts(player, *lord)) comrades.insert(lord);
        return comrades;
    };
    const std::set<Lord*> allies = beside(first, IsAlly);
    EXPECT_GE(allies.size(), 2u);
    const int errors = base::ErrorCount();
    for (int minute = 0; minute < 40; ++minute) {
        clock.Advance(60);
        server.realm.Advance();
    }
    EXPECT_EQ(base::ErrorCount(), errors);
    for (Lord* exile : exiles) EXPECT_EQ(Profile(*exile).countryId(), 5);
    EXPECT_EQ(beside(first, IsAlly), allies) << "allies stay together until the season ends";
    EXPECT_GE(beside(second, IsCompatriot).size(), 2u) << "every player has compatriots";
    for (const char* name : {"new first", "new second"}) server.FindOrCreateLord(name).listener = nullptr;
}
