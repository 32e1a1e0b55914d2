// Every lord has a unique name from the first minute on.
#include "devserver/economy.h"
#include "devserver/features/warseason.h"
#include "devserver/servertest.h"
#include "native/tags/people.h"
#include "native/tags/session.h"
#include "native/tags/tasks.h"
#include "native/tags/war.h"

using namespace dev;

TEST_F(ServerTest, MailsReachANewPlayerByThePlaceholderName) {
    constexpr int64_t toOne = 1, cityIsBack = 10002, afterIt = 10003;
    Server server;
    Lord &first = server.LordOf("new first"), &second = server.LordOf("new second");
    const std::string name = second.Must("player").Text("name");
    EXPECT_NE(name, first.Must("player").Text("name"));
    EXPECT_EQ(Ask(second, MSG_TAG::Mail_Write, 0, toOne, first.Must("player").Text("name"), "hello"), "");
    const std::string sender = first.All("mail").back()->Text("param");
    const auto answers = [&] {
        return second.All("mail", {{"param", first.Must("player").Text("name")}}).size();
    };
    EXPECT_EQ(Ask(first, MSG_TAG::Mail_Write, 0, toOne, sender, "hello"), "");
    EXPECT_EQ(answers(), 1u);

    second.Must("task").Set("tmplId", afterIt);
    EXPECT_EQ(Ask(second, MSG_TAG::Plot_Complete, cityIsBack), "");
    EXPECT_EQ(second.Must("player").Text("name"), unnamed)
        << "the server chooses no name, since the player's screen asks for one now";
    EXPECT_EQ(Ask(second, MSG_TAG::Base_Name, "Anna", 0), "");
    EXPECT_EQ(Ask(first, MSG_TAG::Mail_Write, 0, toOne, sender, "hello"), "");
    EXPECT_EQ(answers(), 2u) << "a letter to the old name is answered, too";
}

TEST_F(ServerTest, ANewNameIsUpdatedEverywhere) {
    constexpr int64_t toOne = 1, again = 1, afterLong = 91 * 86400;
    Server server;
    Lord &olaf = server.LordOf("new first"), &comrade = server.LordOf("new second"),
         &stranger = server.LordOf("new third");
    for (Lord* lord : {&olaf, &comrade})
        ASSERT_EQ(Ask(*lord, MSG_TAG::War_SelectCountry, lord->playerId(), 1), "");
    ASSERT_EQ(Ask(olaf, MSG_TAG::Base_Name, "Olaf", 0), "");
    ASSERT_EQ(Ask(olaf, MSG_TAG::Mail_Write, 0, toOne, comrade.Must("player").Text("name"), "hello"), "");
    server.realm.Do(olaf, [&] {
        olaf.Add("warcastellan", {{"cityId", 101}, {"armyPlayerId", olaf.playerId()}, {"name", "Olaf"}});
        olaf.Must("warcity", {{"cityId", 101}}).Set("castellanName", "Olaf");
        olaf.Add("holyActivity",
                 {{"warPlayerId", olaf.playerId()}, {"warPlayerName", "Olaf"}, {"score", 30}});
    });
    ASSERT_EQ(Ask(olaf, MSG_TAG::Base_Name, "Bjorn", again), "");
    EXPECT_EQ(comrade.All("wararmy", {{"name", "Bjorn"}}).size(), olaf.All("team").size());
    EXPECT_EQ(comrade.Must("warcastellan").Text("name"), "Bjorn");
    EXPECT_EQ(olaf.Must("holyActivity").Text("warPlayerName"), "Bjorn")
        << "a score survives a change of the name";
    EXPECT_EQ(comrade.Must("warcity", {{"cityId", 101}}).Text("castellanName"), "Bjorn");
    EXPECT_EQ(comrade.All("warcity", {{"castellanName", ""}}).size() + 1, comrade.All("warcity").size());

    Ask(stranger, MSG_TAG::Base_Name, "Olaf", again);
    EXPECT_NE(stranger.Must("player").Text("name"), "Olaf")
        << "a name that another player had lately is refused";
    Ask(stranger, MSG_TAG::Base_Name, "Bjorn\u200D", again);
    EXPECT_NE(stranger.Must("player").Text("name"), "Bjorn\u200D")
        << "a name that looks like another one is refused";
    const auto letters = [&] { return olaf.All("mail").size(); };
    const size_t before = letters();
    ASSERT_EQ(Ask(comrade, MSG_TAG::Mail_Write, 0, toOne, comrade.All("mail").back()->Text("param"),
                  "Secret plan for Olaf"),
              "");
    EXPECT_EQ(letters(), before + 1);

    for (Lord* lord : {&olaf, &comrade}) server.realm.Do(*lord, [&] { LeaveWar(*lord); });
    server.realm.timeOffset += afterLong;
    server.realm.Advance();
    Ask(stranger, MSG_TAG::Base_Name, "Olaf", again);
    EXPECT_EQ(stranger.Must("player").Text("name"), "Olaf");
}

TEST_F(ServerTest, FriendsOfOtherCountriesCantBeInvited) {
    Server server;
    Lord &leader = server.LordOf("lord leader"), &foreigner = server.LordOf("lord foreigner"),
         &newcomer = server.LordOf("new comer");
    ASSERT_NE(leader.Must("dsplayerinfo").Int("countryId"), foreigner.Must("dsplayerinfo").Int("countryId"));
    ASSERT_EQ(Ask(leader, MSG_TAG::Guild_Create, 0, "Friends", "NEW", "", 1, 1, 1, 0), "");
    EXPECT_NE(Ask(leader, MSG_TAG::Guild_MemInvite, 0, foreigner.Must("player").Text("name")), "");
    EXPECT_EQ(Ask(leader, MSG_TAG::Guild_MemInvite, 0, newcomer.Must("player").Text("name")), "")
        << "a player without a country may still join theirs";
}
