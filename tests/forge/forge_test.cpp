// Forging equipment, on the development server.
#include "app/controls/popup.h"
#include "app/controls/tab.h"
#include "app/controls/viewstack.h"
#include "native/tags/goods.h"
#include "record/city.h"
#include "record/goods.h"
#include "record/player.h"
#include "rules/economy/forgemanager.h"
#include "rules/economy/itemmanager.h"
#include "rules/records/records.h"
#include "rules/tables/logicglobaldef.h"
#include "script/script.h"
#include "support/onlinegame.h"

using namespace engine;

namespace {

struct ForgeScreens : OnlineGame {
    ForgeScreens() { account = "lord15"; }  // this account has a smithy
    int64_t Now() { return server.FirstLord()->Now(); }
    void SetPlaces(int64_t count) { World().FindOrThrow<record::player>().Set({.forgepos = count}); }
    record::equip& AddForgedPiece(int64_t place, int64_t seconds) {
        return World().Add<record::equip>(
            {.tmplId = 1040001, .forgeEndtime = Now() + seconds, .forgePos = place});
    }
    void OpenPage() {
        SyncWorld();
        Open("bag.uiequipshopblacksmith")->SetPosition(568, 320);
        Step(0.2);
    }
};

}  // namespace

TEST_F(ForgeScreens, APieceIsChosenForgedAndSpedUp) {
    SetPlaces(1);
    OpenPage();
    size_t before = AllRecords<record::equip>().size();
    Tap("btMake");
    Step(0.5);
    TakeScreenshot("forge_recipes");
    Tap("recipe_4");  // needs a higher smithy
    Step(0.3);
    EXPECT_TRUE(Shows("base.view.uihintempty"));
    TakeScreenshot("forge_hint");
    Tap("recipe_1");  // the first touch closes the tooltip
    Step(0.5);
    Tap("recipe_1");
    Step(0.3);
    Tap("btForge");
    ASSERT_TRUE(RunUntil([&] { return Shows("btSpeed"); }));
    ASSERT_EQ(AllRecords<record::equip>().size(), before + 1);
    auto piece = AllRecords<record::equip>().back();
    EXPECT_EQ(piece->forgePos(), 1);
    // The first recipe makes equipment of quality 2.
    EXPECT_EQ(Items().GetEquipTemplate(piece->tmplId()).quality(), 2);
    ASSERT_TRUE(RunUntil([&] { return !Shows("bag.uiequipmake"); }));

    int64_t gold = PlayerRecord()->gold();
    Tap("btSpeed");
    ASSERT_TRUE(RunUntil([&] { return Shows("bag.uibagget"); }));
    EXPECT_LT(PlayerRecord()->gold(), gold);
    EXPECT_EQ(piece->forgeEndtime(), 0);
    EXPECT_TRUE(Shows("btMake"));
    Step(0.5);
    TakeScreenshot("forge_reward");
}

TEST_F(ForgeScreens, ForgingIsPossibleAsSoonAsTheIronArrives) {
    SetPlaces(1);
    const int64_t iron = World().FindOrThrow<record::player>().iron();
    World().FindOrThrow<record::player>().Set({.iron = 0});
    OpenPage();
    Tap("btMake");
    Step(0.5);
    EXPECT_TRUE(Shows("lbShort"));
    World().FindOrThrow<record::player>().Set({.iron = iron});
    SyncWorld();
    EXPECT_TRUE(RunUntil([&] { return !Shows("lbShort"); }));
    Tap("btForge");
    EXPECT_TRUE(RunUntil([&] { return Shows("btSpeed"); }));
}

TEST_F(ForgeScreens, AFinishedPieceIsCollectedOnce) {
    SetPlaces(3);
    AddForgedPiece(1, 5000);
    auto& brief = AddForgedPiece(2, 2);
    OpenPage();
    TakeScreenshot("forge");
    EXPECT_EQ(Text("lbTime").size(), 8u);
    EXPECT_FALSE(Shows("btGet"));
    ASSERT_TRUE(RunUntil([&] { return Shows("btGet"); }));
    EXPECT_TRUE(IsHaveDot("bag.uiequipshopblacksmith"));
    server.RefuseNext(MSG_TAG::Equip_Build_Get, "稍后再试");
    Tap("btGet");
    ASSERT_TRUE(RunUntil([&] { return Shows("base.view.uibasefloatmsg"); }));
    brief.Set({.forgeEndtime = Now() - 1});  // a change that isn't due to a tap on "btGet" shows no reward
    SyncWorld();
    Step(0.2);
    EXPECT_FALSE(Shows("bag.uibagget"));
    Tap("btGet");
    ASSERT_TRUE(RunUntil([&] { return Shows("bag.uibagget"); }));
    EXPECT_FALSE(Shows("btGet"));
}

TEST_F(ForgeScreens, EachCollectedPieceIsShown) {
    SetPlaces(2);
    AddForgedPiece(1, -1);
    AddForgedPiece(2, -1).Set({.tmplId = 1050001});
    OpenPage();
    server.quirks = dev::Quirks("later:0.6");
    const Vec2 next = Find("slot_2").Find("btGet")->ToWorld({20, 20});
    Tap("btGet");
    Step(0.3);
    TheEngine().touches.Began(1, next);  // before the change of the first slot has arrived
    TheEngine().touches.Ended(1, next);
    ASSERT_TRUE(RunUntil([&] { return Shows("bag.uibagget"); }));
    EXPECT_EQ(Text("lbName"), Items().GetEquipTemplate(1040001).name());
}

TEST_F(ForgeScreens, FurtherPlacesAreBought) {
    SetPlaces(3);
    OpenPage();
    Tap("btOpen");
    Step(0.5);
    Tap("btSure");
    ASSERT_TRUE(RunUntil([&] { return PlayerRecord()->forgepos() == 4; }));
    Step(0.2);
    EXPECT_FALSE(Shows("btOpen"));
}

TEST_F(ForgeScreens, TheLastMinutesAreFree) {
    const int64_t free = LogicGlobalDef.Int("War_Forege_FreeTime"),
                  perGem = 60 * LogicGlobalDef.Int("War_Forege_SpeedForgeEquip");
    EXPECT_EQ(ForgeManager::GetSpeedUpGold(free), 0);
    EXPECT_EQ(ForgeManager::GetSpeedUpGold(free + 1), 1);
    EXPECT_EQ(ForgeManager::GetSpeedUpGold(free + perGem), 1);
    EXPECT_EQ(ForgeManager::GetSpeedUpGold(free + perGem + 1), 2);
    World().FindOrThrow<record::player>().Set({.gold = 0});
    SetPlaces(1);
    AddForgedPiece(1, 200);
    OpenPage();
    EXPECT_TRUE(Shows("lbFree"));
    Tap("btSpeed");
    EXPECT_TRUE(RunUntil([&] { return Shows("bag.uibagget"); }));
}

TEST_F(ForgeScreens, TheNextBonusHoursAreListed) {
    OpenPage();
    Tap("btInfo");
    Step(0.5);
    TakeScreenshot("forge_bonus");
    EXPECT_NE(Text("lbTime").find(":00"), std::string::npos);
}

TEST_F(ForgeScreens, TheWorkshopOpensOnTheForge) {
    SyncWorld();
    AppStatic->enterScene("bag.uiequipshop");
    Step(0.5);
    EXPECT_TRUE(Shows("bag.uiequipshopblacksmith"));
    const script::Function light =
        script::Evaluate("function(shop) shop:lightMakeButton() return shop.m_tabView end", "guide")
            .AsFunction();
    EXPECT_EQ(light(FindSceneView("bag.uiequipshop")).As<ViewBase>()->getName(), "bag.uiequipshopblacksmith")
        << "the hand leads to the page that is open, not to one on the other side";
    TakeScreenshot("workshop");
    Tap("btMake");
    Step(0.5);
    EXPECT_TRUE(Shows("bag.uiequipmake"));
    Tap("btClose");
    Step(0.5);
    while (ViewStack.size()) ViewStack.popView();
}

TEST_F(ForgeScreens, TheSmithysLevelUnlocksPages) {
    struct Case {
        int64_t level;
        bool treasures, suits;
    };
    for (const Case& expected : {Case{7, false, false}, Case{8, true, false}, Case{10, true, true}}) {
        World().FindOrThrow<record::homebuilding>({.tmplId = 129}).Set({.level = expected.level});
        SyncWorld();
        AppStatic->enterScene("bag.uiequipshop", 2, 3);
        Step(0.5);
        EXPECT_EQ(Shows("btSide_2"), expected.treasures) << expected.level;
        EXPECT_EQ(Shows("btTreasureLocked"), !expected.treasures) << expected.level;
        EXPECT_EQ(Shows("bag.uiequipshoprunic"), expected.treasures) << expected.level;
        if (!expected.treasures) {
            Tap("btTreasureLocked");
            EXPECT_TRUE(Shows("base.view.uibasefloatmsg"));
        }
        Tap("btSide_1");
        Step(0.2);
        EXPECT_EQ(Shows("btForge_3"), expected.suits) << expected.level;
        EXPECT_EQ(Shows("btSuitLocked"), !expected.suits) << expected.level;
        EXPECT_EQ(Shows("bag.uiequipshopsuit"), expected.suits) << expected.level;
        TakeScreenshot("workshop_" + std::to_string(expected.level));
        while (ViewStack.size()) ViewStack.popView();
    }
}
