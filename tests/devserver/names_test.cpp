// Every lord has a unique name from the first minute on.
#include "devserver/economy.h"
#include "devserver/features/mail.h"
#include "devserver/features/warseason.h"
#include "devserver/servertest.h"
#include "message/alliance.h"
#include "message/player.h"
#include "message/season.h"
#include "message/tasks.h"
#include "native/tags/people.h"
#include "record/army.h"
#include "record/guide.h"
#include "record/mail.h"
#include "record/season.h"
#include "row/player.h"
#include "row/warmap.h"

using namespace dev;

TEST_F(ServerTest, MailsReachANewPlayerByThePlaceholderName) {
    constexpr int64_t cityIsBack = 10002, afterIt = 10003;
    Server server;
    Lord &first = server.FindOrCreateLord("new first"), &second = server.FindOrCreateLord("new second");
    const std::string name = second.FindOrThrow<record::player>().name();
    EXPECT_NE(name, first.FindOrThrow<record::player>().name());
    EXPECT_EQ(SendRequest(second, LetterTo(first.FindOrThrow<record::player>().name(), "hello")), "");
    const std::string sender = first.All<record::mail>().back()->param();
    const auto answers = [&] {
        return second.All<record::mail>({.param = first.FindOrThrow<record::player>().name()}).size();
    };
    EXPECT_EQ(SendRequest(first, LetterTo(sender, "hello")), "");
    EXPECT_EQ(answers(), 1u);

    second.FindOrThrow<record::task>().Set({.tmplId = afterIt});
    EXPECT_EQ(SendRequest(second, request::Plot_Complete{.tmplId = cityIsBack}), "");
    EXPECT_EQ(second.FindOrThrow<record::player>().name(), unnamed)
        << "the server chooses no name, since the player's screen asks for one now";
    EXPECT_EQ(SendRequest(second, request::Base_Name{.name = "Anna", .isRename = false}), "");
    EXPECT_EQ(SendRequest(first, LetterTo(sender, "hello")), "");
    EXPECT_EQ(answers(), 2u) << "a letter to the old name is answered, too";
}

TEST_F(ServerTest, ANewNameIsUpdatedEverywhere) {
    constexpr int64_t again = 1, afterLong = 91 * 86400;
    Server server;
    Lord &olaf = server.FindOrCreateLord("new first"), &comrade = server.FindOrCreateLord("new second"),
         &stranger = server.FindOrCreateLord("new third");
    for (Lord* lord : {&olaf, &comrade})
        ASSERT_EQ(
            SendRequest(*lord, request::War_SelectCountry{.playerId = lord->playerId(), .countryId = 1}), "");
    ASSERT_EQ(SendRequest(olaf, request::Base_Name{.name = "Olaf", .isRename = false}), "");
    ASSERT_EQ(SendRequest(olaf, LetterTo(comrade.FindOrThrow<record::player>().name(), "hello")), "");
    server.realm.RunTransaction(olaf, [&] {
        olaf.Add<row::warcastellan>({.cityId = 101, .armyPlayerId = olaf.playerId(), .name = "Olaf"});
        olaf.FindOrThrow<record::warcity>({.cityId = 101}).Set({.castellanName = "Olaf"});
        olaf.Add<record::holyActivity>(
            {.warPlayerId = olaf.playerId(), .score = 30, .warPlayerName = "Olaf"});
    });
    ASSERT_EQ(SendRequest(olaf, request::Base_Name{.name = "Bjorn", .isRename = again}), "");
    EXPECT_EQ(comrade.All<record::wararmy>({.name = "Bjorn"}).size(), olaf.All<record::team>().size());
    EXPECT_EQ(comrade.FindOrThrow<row::warcastellan>().name(), "Bjorn");
    EXPECT_EQ(olaf.FindOrThrow<record::holyActivity>().warPlayerName(), "Bjorn")
        << "a score survives a change of the name";
    EXPECT_EQ(comrade.FindOrThrow<record::warcity>({.cityId = 101}).castellanName(), "Bjorn");
    EXPECT_EQ(comrade.All<record::warcity>({.castellanName = ""}).size() + 1,
              comrade.All<record::warcity>().size());

    SendRequest(stranger, request::Base_Name{.name = "Olaf", .isRename = again});
    EXPECT_NE(stranger.FindOrThrow<record::player>().name(), "Olaf")
        << "a name that another player had lately is refused";
    SendRequest(stranger, request::Base_Name{.name = "Bjorn\u200D", .isRename = again});
    EXPECT_NE(stranger.FindOrThrow<record::player>().name(), "Bjorn\u200D")
        << "a name that looks like another one is refused";
    const auto letters = [&] { return olaf.All<record::mail>().size(); };
    const size_t before = letters();
    ASSERT_EQ(
        SendRequest(comrade, LetterTo(comrade.All<record::mail>().back()->param(), "Secret plan for Olaf")),
        "");
    EXPECT_EQ(letters(), before + 1);

    for (Lord* lord : {&olaf, &comrade}) server.realm.RunTransaction(*lord, [&] { LeaveWar(*lord); });
    server.realm.timeOffset += afterLong;
    server.realm.Advance();
    SendRequest(stranger, request::Base_Name{.name = "Olaf", .isRename = again});
    EXPECT_EQ(stranger.FindOrThrow<record::player>().name(), "Olaf");
}

TEST_F(ServerTest, FriendsOfOtherCountriesCantBeInvited) {
    Server server;
    Lord &leader = server.FindOrCreateLord("lord leader"),
         &foreigner = server.FindOrCreateLord("lord foreigner"),
         &newcomer = server.FindOrCreateLord("new comer");
    ASSERT_NE(leader.FindOrThrow<row::dsplayerinfo>().countryId(),
              foreigner.FindOrThrow<row::dsplayerinfo>().countryId());
    ASSERT_EQ(FoundAlliance(leader), "");
    EXPECT_NE(
        SendRequest(leader, request::Guild_MemInvite{.playerId = 0,
                                                     .name = foreigner.FindOrThrow<record::player>().name()}),
        "");
    EXPECT_EQ(
        SendRequest(leader, request::Guild_MemInvite{.playerId = 0,
                                                     .name = newcomer.FindOrThrow<record::player>().name()}),
        "")
        << "a player without a country may still join theirs";
}
