// Lords come into the war's seasons and leave them.
#include <gtest/gtest.h>

#include "base/clock.h"
#include "devserver/features/warseason.h"
#include "rules/tables/config.h"

namespace {

struct Seasons : testing::Test {
    static constexpr int64_t day = 86400;
    dev::Server server;
    dev::Lord& Arrive(const std::string& name) {
        dev::Lord& lord = server.LordOf("new " + name);
        dev::ShowSeason(lord, dev::OpenSeason(server.realm, 1));
        server.realm.Do(lord, [&] { dev::JoinWar(lord, 0); });
        return lord;
    }
    static int64_t Of(dev::Lord& lord, const char* field) { return lord.Must("dsplayerinfo").Int(field); }
    void Pass(int64_t seconds) {
        server.realm.timeOffset += seconds;
        server.realm.Advance();
    }
};

}  // namespace

TEST_F(Seasons, TakeInWhoComesWhileTheyAreYoung) {
    dev::Lord &first = Arrive("first"), &second = Arrive("second");
    EXPECT_EQ(Of(first, "warCampaignId"), Of(second, "warCampaignId"));
    EXPECT_NE(Of(first, "countryId"), Of(second, "countryId"))
        << "who doesn't mind goes where the fewest are";
    EXPECT_EQ(&first.Must("warcity", {{"cityId", 101}}), &second.Must("warcity", {{"cityId", 101}}));
    EXPECT_EQ(first.Must("warcountry", {{"countryId", 1}}).Int("level"), 3);
    Pass(day + 1);
    dev::Lord& late = Arrive("late");
    EXPECT_GT(Of(late, "warCampaignId"), Of(first, "warCampaignId"));
    EXPECT_EQ(late.All("wararmy").size(), late.All("team").size());
}

TEST_F(Seasons, EndForAllAtOnceAndLeaveNothing) {
    dev::Lord& lord = Arrive("first");
    const int64_t season = Of(lord, "warCampaignId");
    Pass(7 * day - 3600);
    dev::Listener client(lord);
    lord.listener = &client;
    Pass(lord.Must("wartime").Int("endTime") - lord.Now());  // the next morning another one begins
    EXPECT_EQ(Of(lord, "countryId") + Of(lord, "warCampaignId"), 0);
    EXPECT_FALSE(lord.RoomOf(dev::Room::Season));
    EXPECT_TRUE(server.realm.RowsIn({dev::Room::Season, season}).empty());
    EXPECT_FALSE(lord.One("warjoiner") || lord.One("wararmy"));
    EXPECT_TRUE(lord.One("team"));
    lord.listener = nullptr;
}

TEST_F(Seasons, TellOfOthersArmiesWhoHasTheMapOpen) {
    dev::Lord &lord = Arrive("first"), &other = Arrive("second");
    dev::Listener client(lord);
    lord.listener = &client;
    dev::Row& army = other.Must("wararmy", {{"armyPlayerId", other.playerId()}});
    auto changes = [&] { return client.TakeChanges().size(); };
    changes();
    army.Set("pathKey", 4097);
    EXPECT_EQ(changes(), 0);
    client.Watch("map", 1);
    EXPECT_EQ(changes(), 1);
    army.Set("pathKey", 0);
    EXPECT_EQ(changes(), 1) << "it is gone for him";
    army.Set("cityId", 3);
    EXPECT_EQ(changes(), 0);
    lord.listener = nullptr;
}
