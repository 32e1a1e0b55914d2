// Tests war teams and the country's council on the development server.
#include "app/controls/colorutil.h"
#include "app/controls/messagedelegate.h"
#include "engine/editbox.h"
#include "message/country.h"
#include "native/tags/people.h"
#include "native/tags/war.h"
#include "record/country.h"
#include "record/season.h"
#include "record/social.h"
#include "row/player.h"
#include "rules/clock/servertime.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/unionmgr.h"
#include "support/onlinegame.h"

namespace {
struct WarTeams : OnlineGame {
    void Type(const char* field, const std::string& text) {
        dynamic_cast<engine::EditBox&>(Find(field)).SetText(text);
    }
    int RequestCount(int tag) { return server.requests[tag]; }
};
struct Council : WarTeams {};
}  // namespace

TEST_F(WarTeams, ATeamIsFoundedFilledAndLeft) {
    Open("war.country.uicountryunion");
    TakeScreenshot("unionnone");
    Tap("btCreate");
    Step(0.5);
    for (const std::string& name : {std::string(), std::string(17, 'a')}) {
        Type("editName", name);
        Tap("btSure");
    }
    EXPECT_EQ(RequestCount(MSG_TAG::WarCamUnion_Create), 0);
    Type("editName", "一二三四五六七八九十一二三四五六");
    Tap("btSure");
    ASSERT_TRUE(RunUntil([] { return WarUnion().unionInfo().has_value(); }));
    EXPECT_EQ(
        server.SendRequest(AddCountryman("bert"),
                           request::WarCamUnion_Apply{.teamId = WarUnion().unionInfo()->record->dataId()}),
        "");
    SyncWorld();
    EXPECT_TRUE(WarUnion().IsDot());
    EXPECT_FALSE(Shows("btExpel") || Shows("btMail"));
    Step(0.6);
    Tap("btApplies");
    ASSERT_TRUE(RunUntil([&] { return Shows("btJoin"); }));
    Step(0.4);
    Tap("btJoin");
    ASSERT_TRUE(RunUntil([] { return WarUnion().unionInfo()->members.size() == 2; }));
    EXPECT_FALSE(WarUnion().IsDot());
    ASSERT_TRUE(RunUntil([&] { return Shows("btExpel"); }));
    Step(0.6);
    TakeScreenshot("unionfull");
    auto& profile = World().FindOrThrow<row::dsplayerinfo>();  // this record is kept through all seasons
    server.realm.RunTransaction(*server.FirstLord(), [&] { profile.Set({.warLevelScore = 777}); });
    SyncWorld();
    EXPECT_EQ(OneRecord<record::warcamunionplayer>({.warPlayerId = PlayerId()})->warLevelScore(), 777);
    Tap("btExpel");
    Step(0.4);
    Tap("btSure");
    ASSERT_TRUE(RunUntil([] { return WarUnion().unionInfo()->members.size() == 1; }));
    Step(0.6);
    Tap("btQuit");
    Step(0.4);
    Tap("btSure");
    EXPECT_TRUE(RunUntil([&] { return !WarUnion().unionInfo() && Shows("btCreate"); }));
}

TEST_F(WarTeams, OnlyTheLeaderSeesApplications) {
    server.FirstLord()->Enter({dev::Room::Team, 1});
    auto &leader = World().Add<record::warcamunionplayer>({.warPlayerId = 9, .name = "队长"}),
         &self = World().Add<record::warcamunionplayer>({.warPlayerId = PlayerId(), .name = "我"});
    auto& team = World().Add<record::warcamunion>(
        {.leadUnionPlayerId = leader.id(), .lastApplyTime = 5, .name = "队"});
    World().FindOrThrow<row::dsplayerinfo>().Set({.warCamUnionId = team.id()});
    SyncWorld();
    EXPECT_FALSE(WarUnion().IsDot());
    Open("war.country.uicountryunion");
    Tap("btApplies");
    EXPECT_EQ(RequestCount(MSG_TAG::WarCamUnion_ReqApply), 0);
    EXPECT_FALSE(Shows("btExpel"));
    team.Set({.leadUnionPlayerId = self.id()});
    SyncWorld();
    EXPECT_TRUE(WarUnion().IsDot());
    EXPECT_EQ(WarUnion().unionInfo()->members.front()->dataId(), self.id());
}

TEST_F(Council, ShowsTheMarkedCityAndSendsMessages) {
    auto& country = World().FindOrThrow<record::warcountry>({.countryId = 1});
    for (auto [field, value] : {std::pair("signCityId", int64_t{201}),
                                {"signCityTime", ServerTime()},
                                {"signCityCountryId", int64_t{2}},
                                {"signPlayerServantTmplId", int64_t{1}}})
        country.Set(field, value);
    country.Set({.signPlayerName = "老将军"});
    for (const char* tag : {"countryRed", "countryBuildingHelp", "countryBorrow"}) World().DeleteAll(tag);
    SyncWorld();
    Open("war.country.uicountrycommunication");
    EXPECT_TRUE(Shows("atkDesc") && !Shows("defDesc"));
    ASSERT_TRUE(RunUntil([&] {
        return RequestCount(MSG_TAG::Country_Request) == 1 &&
               !MsgDelegate.IsWaiting(MSG_TAG::Country_Request);
    }));
    Step(0.3);
    size_t lines = AllRecords<record::talk>().size();
    Tap("btSend");
    EXPECT_EQ(RequestCount(MSG_TAG::Talk_Send), 0);
    Tap("btFaces");
    TakeScreenshot("councilfaces");
    Tap("Button_3");
    EXPECT_EQ(Text("editTalk"), "[3]");
    Tap("btFaces");
    Tap("btSend");
    ASSERT_TRUE(RunUntil([&] { return AllRecords<record::talk>().size() > lines; }));
    EXPECT_TRUE(RunUntil([&] { return Text("editTalk").empty(); }));
    Step(0.5);
    TakeScreenshot("council");
}
