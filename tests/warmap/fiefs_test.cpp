// Tests fiefs of large cities: how players get them, what they yield, and how they grow.
#include "app/controls/colorutil.h"
#include "app/views/base/features.h"
#include "config/season.h"
#include "devserver/features/citybattle.h"
#include "native/network.h"
#include "native/tags/war.h"
#include "record/player.h"
#include "record/season.h"
#include "record/warmap.h"
#include "row/battles.h"
#include "rules/army/combatteammgr.h"
#include "rules/tables/logicglobaldef.h"
#include "warmap/warmap.h"

constexpr int64_t westcastle = 102;  // requires less devotion than the player has

struct Fiefs : WarMap {
    int64_t Silver() { return GetRecord<record::player>(PlayerId())->silver(); }
};

TEST_F(Fiefs, AFiefCanBeClaimedAndItsYieldCollected) {
    // Gives up a fief, because the player's title allows only two.
    World().Delete(World().FindOrThrow<record::warplyPowerCity>({.cityId = stronghold}));
    SyncWorld();
    Open("campaignmap.uiwarcitypower", westcastle);
    TakeScreenshot("citylord");
    Tap("btBePower");
    ASSERT_TRUE(
        RunUntil([&] { return OneRecord<record::warplyPowerCity>({.cityId = westcastle}) != nullptr; }));
    EXPECT_TRUE(RunUntil([&] { return !Shows("btBePower"); }));

    Enter();
    constexpr int64_t plot = 10201;
    auto& market = World().FindOrThrow<record::warPrivateBuild>({.tmplId = plot});
    ASSERT_TRUE(RunUntil([&] { return Bubble(plot) != nullptr; }));
    EXPECT_FALSE(Bubble(plot)->IsShown()) << "no bubble before the yield is ready";
    Set(market, {.rewardFreshTime = ServerTime() - 86500});  // the last visit was a day ago
    ASSERT_TRUE(RunUntil([&] { return Bubble(plot)->IsShown(); }));
    TakeScreenshot("fief_ready");
    const int64_t coin = GetRecord<record::player>(PlayerId())->coin();
    TapAt(Bubble(plot)->ToWorld({42, 42}));
    ASSERT_TRUE(RunUntil([&] { return Shows("bag.uibagget"); }));
    EXPECT_EQ(GetRecord<record::player>(PlayerId())->coin(), coin + 24 * 300);
}

TEST_F(Fiefs, AFiefIsFoughtFor) {
    World().Delete(World().FindOrThrow<record::warplyPowerCity>({.cityId = stronghold}));
    SyncWorld();
    Open("campaignmap.uiwarcitybepower", westcastle);
    Step(0.5);
    TakeScreenshot("fief_defenders");
    EXPECT_TRUE(Shows("rightNode_1"));
    Tap("btnCombat");
    ASSERT_TRUE(
        RunUntil([&] { return OneRecord<record::warplyPowerCity>({.cityId = westcastle}) != nullptr; }));
    EXPECT_TRUE(RunUntil([&] { return !Shows("campaignmap.uiwarcitybepowerwait"); }));

    Open("campaignmap.uiwarcitybepower", westcastle);
    Tap("btnCombat");
    EXPECT_TRUE(RunUntil([&] { return Text("FloatMsg") == "已经拥有该城封地"; }));
    EXPECT_FALSE(Shows("campaignmap.uiwarcitybepowerwait"));
}

TEST_F(Fiefs, TheFightForAFiefIsWatched) {
    std::string record;
    dev::RealmView season = dev::ViewOfSeason(server.realm, *server.FirstLord()->RoomOf(dev::Room::Season));
    server.realm.RunTransaction(season, [&] {
        dev::Attack(season, World().FindOrThrow<record::warcity>({.cityId = westcastle}), 2, {12011});
        record = dev::MakeFightRecord(season, season.FindOrThrow<row::warbattleteam>({.isDefence = 0}),
                                      season.FindOrThrow<row::warbattleteam>({.isDefence = 1}));
    });
    Enter();
    OpenFeature("campaignmap.uiwarcitybepowerwait", westcastle, CombatTeams().GetTeamInfoByTmpl(12011));
    TqrNetMsg reply(MSG_TAG::War_BeCityPower);  // from a server that lets the player fight for the fief
    reply.Write("").Write(1).Write(record);
    NetWork::getInstance()->Deliver(reply);
    ASSERT_TRUE(RunUntil([&] { return Shows("combat.combatscene"); }));
    WatchFight();
    CloseResults("campaignmap.mapscene");
}

TEST_F(Fiefs, ABuildingRisesUpToWhatTheTitleAllows) {
    World().DeleteAll<record::warPrivateBuild>();
    World().Add<record::warPrivateBuild>(
        {.warcityId = World().FindOrThrow<record::warcity>({.cityId = stronghold}).id(),
         .tmplId = 10101,
         .level = 1,
         .rewardFreshTime = ServerTime() - 7300});
    World().FindOrThrow<record::player>().Set({.silver = 100000});
    SyncWorld();
    ASSERT_TRUE(RunUntil([&] { return Silver() == 100000; }));
    const int64_t coin = World().FindOrThrow<record::player>().coin();
    Open("campaignmap.uiwarcitypersonalbuilding", 10101);
    TakeScreenshot("fief_building");
    EXPECT_TRUE(Shows("lbWorkMatch"));
    Tap("btUpgrade");
    ASSERT_TRUE(RunUntil([&] { return OneRecord<record::warPrivateBuild>()->level() == 2; }));
    EXPECT_LT(Silver(), 100000);
    EXPECT_EQ(World().FindOrThrow<record::player>().coin(), coin + 600)
        << "the yield of two hours at the old level is paid";
    Step();
    const int64_t limit = War().GetWarTitleTmpl(War().Joiner()->workId()).privatebuildlvlimit();
    Set(World().FindOrThrow<record::warPrivateBuild>(), {.level = limit});
    EXPECT_TRUE(RunUntil([&] { return Shows("lbWorkNotMatch") && !Shows("lbWorkMatch"); }));
    EXPECT_FALSE(Shows("btleftBtn"));
    const int sent = server.requests[MSG_TAG::War_UpgradeCityBuilding];
    Tap("btUpgrade");
    Step(0.5);
    EXPECT_EQ(server.requests[MSG_TAG::War_UpgradeCityBuilding], sent);
}

TEST_F(Fiefs, SilverUpgradesPublicBuildingsUntilTheirCooldown) {
    Open("campaignmap.uiwarcitybuilding", stronghold);
    TakeScreenshot("citybuilding");
    Tap("btUpgrade");
    ASSERT_TRUE(RunUntil([&] { return OneRecord<record::warPublicBuild>() != nullptr; }));
    EXPECT_TRUE(RunUntil([&] { return Shows("cdTimeBg"); }));
    Set(World().FindOrThrow<record::warjoiner>(),
        {.buildColdTime = ServerTime() + LogicGlobalDef.Int("War_Citybuild_MaxColdTime") + 5});
    const int sent = server.requests[MSG_TAG::War_UpgradeCityBuilding];
    Tap("btUpgrade");
    EXPECT_TRUE(RunUntil([&] { return Text("FloatMsg") == "建造冷却中"; }));
    EXPECT_EQ(server.requests[MSG_TAG::War_UpgradeCityBuilding], sent);
}
