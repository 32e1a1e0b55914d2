// Tests the way from the war map into a city's battle, and back.
#include "app/controls/messagedelegate.h"
#include "app/controls/popup.h"
#include "app/controls/scenestack.h"
#include "app/models/campaignmap/campaigncourse.h"
#include "app/views/war/battle/battleground.h"
#include "base/files.h"
#include "native/tags/war.h"
#include "record/warmap.h"
#include "row/battles.h"
#include "support/screentexts.h"
#include "warbattle.h"

TEST_F(WarBattle, CanBeEnteredAndLeft) {
    const auto shows = [](const char* scene) {
        return RunUntil([&] { return Step(0.05), FindSceneView(scene) && !scenestack.IsChanging(); }, 20);
    };
    AppStatic->enterScene("campaignmap.mapscene");
    ASSERT_TRUE(shows("campaignmap.mapscene"));
    Campaign().EnterCityBattle(city);
    ASSERT_TRUE(shows("war.uiwarbattlebefore"));
    Battle(6000);
    row::warbattleteam& first = Team(false, 1, "阿泰");
    Team(true);
    Advance();
    ASSERT_TRUE(shows("war.warbattle.uiwarbattle"));
    EXPECT_TRUE(RunUntil([&] { return Step(0.1), Shows("lbArmyAmtDef"); }));
    Kill(first);
    End(own);
    ASSERT_TRUE(RunUntil([&] { return Step(0.1), FindSceneView("war.uiwarresult") != nullptr; }, 40));
    Step(0.5);
    EXPECT_TRUE(ShowsText("夺下城池"));
    EXPECT_EQ(server.requests[MSG_TAG::War_CityBattleLeave], 0);
    Tap("btClose");
    ASSERT_TRUE(shows("campaignmap.mapscene"));
    EXPECT_TRUE(RunUntil([&] { return server.requests[MSG_TAG::War_CityBattleLeave] == 1; }));
}

TEST_F(WarBattle, TheResultNamesTheOwnerInAnyOrderOfRecords) {
    for (const char* scene : {"war.uiwarbattle", "war.warbattle.uiwarbattle"})
        for (bool cityFirst : {false, true}) {
            City().Set({.countryId = enemy});
            Battle(6000);
            Team(false, 1, "阿泰");
            Advance();
            Enter(scene);
            Step(2);
            End(own, cityFirst);
            ASSERT_TRUE(RunUntil([&] { return Step(0.1), Shows("war.uiwarresult"); }, 40));
            EXPECT_TRUE(ShowsText("夺下城池"))
                << scene << (cityFirst ? ", its city first" : ", its battle first");
            World().DeleteAll<row::warbattleteam>();
        }
}

TEST_F(WarBattle, TheResultShowsEvenIfTheNextArmyHasArrived) {
    for (const char* scene : {"war.uiwarbattle", "war.warbattle.uiwarbattle"}) {
        Battle(6000);
        Team(false, 1, "阿泰");
        Team(true);
        Advance();
        Enter(scene);
        Step(2);
        World().Delete(World().FindOrThrow<row::warcitybattle>());
        Battle(6000);
        SyncWorld();
        EXPECT_TRUE(RunUntil([&] { return Shows("war.uiwarresult"); }, 4)) << scene;
        World().DeleteAll<row::warbattleteam>();
        World().DeleteAll<row::warcitybattle>();
    }
}

TEST_F(WarBattle, ARefusedCityIsRequestedAgain) {
    server.RefuseNext(MSG_TAG::War_CityBattleEnter, "稍后再试");
    Campaign().EnterCityBattle(city);
    ASSERT_TRUE(RunUntil([&] { return !MsgDelegate.IsWaiting(MSG_TAG::War_CityBattleEnter); }));
    EXPECT_EQ(FindSceneView("war.uiwarbattlebefore"), nullptr);
    Campaign().EnterCityBattle(city);
    EXPECT_TRUE(RunUntil([&] { return FindSceneView("war.uiwarbattlebefore") != nullptr; }));
    EXPECT_GE(server.requests[MSG_TAG::War_CityBattleEnter], 2);
}

// The server accepts the request first, and sends the battle a moment later.
TEST_F(WarBattle, DefendersCanEnterTheBattle) {
    City().Set({.countryId = own, .attackCountry = 2, .status = 1});
    SyncWorld();
    Campaign().EnterCityBattle(city);
    ASSERT_TRUE(RunUntil([&] {
        return server.requests[MSG_TAG::War_CityBattleEnter] == 1 &&
               !MsgDelegate.IsWaiting(MSG_TAG::War_CityBattleEnter);
    }));
    Step(1);
    Battle(6000);
    Team(true);
    Team(false);
    Advance();
    EXPECT_TRUE(RunUntil([&] { return FindSceneView("war.warbattle.uiwarbattle") != nullptr; }));
    EXPECT_EQ(server.requests[MSG_TAG::War_CityBattleLeave], 0);
}

TEST_F(WarBattle, ABrokenBackgroundDoesntStopTheView) {
    const std::string folder = base::TheFiles().WritablePath() + "broken";
    base::Files::WritePath(folder + "/broken.jpg", "no picture");
    base::TheFiles().AddSearchPath(folder);
    base::TheFiles().SetVariants({{"combat/map/background/1007.jpg", "broken.jpg"}});
    AppStatic->enterScene("campaignmap.mapscene");
    ASSERT_TRUE(
        RunUntil([&] { return FindSceneView("campaignmap.mapscene") && !scenestack.IsChanging(); }, 20));
    Battle(6000);
    Team(true);
    Team(false);
    Advance();
    Campaign().EnterCityBattle(city);
    EXPECT_TRUE(RunUntil([&] { return FindSceneView("war.warbattle.uiwarbattle") != nullptr; }));
    Step(1);
    EXPECT_TRUE(Shows("lbArmyAmtDef"));
    EXPECT_EQ(server.requests[MSG_TAG::War_CityBattleLeave], 0);
    EXPECT_FALSE(TakeErrors().empty());
    base::TheFiles().SetVariants({});
    base::Files::RemovePath(folder);
}

TEST_F(WarBattle, ADeliveredBackgroundServesAllCountries) {
    const std::string folder = base::TheFiles().WritablePath() + "delivered",
                      ground = "combat/map/background/1006.jpg";
    EXPECT_EQ(PictureOfLand("1006", city), "combat/map/background/1006desert.jpg");
    base::Files::WritePath(folder + "/" + ground, "a picture");
    base::TheFiles().AddSearchPath(folder);
    EXPECT_EQ(PictureOfLand("1006", city), ground);
    base::Files::RemovePath(folder);
    base::TheFiles().ForgetFoundPaths();
}
