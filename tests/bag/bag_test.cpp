// The bag: viewing, opening and choosing items, on the development server.
#include "app/controls/popup.h"
#include "app/controls/screenturn.h"
#include "app/controls/tableviewutil.h"
#include "app/models/guide/guideplaces.h"
#include "native/tags/goods.h"
#include "record/army.h"
#include "record/goods.h"
#include "record/player.h"
#include "rules/economy/droptypes.h"
#include "rules/records/records.h"
#include "rules/tables/localization.h"
#include "support/onlinegame.h"
#include "support/screentexts.h"

using namespace engine;

namespace {

constexpr int64_t supplyBox = 142, swordId = 1, freeSwordId = 3;

struct Bag : OnlineGame {
    PtrTo<record::item> Item(int64_t tmplId) { return OneRecord<record::item>({.tmplId = tmplId}); }
    void OpenBag(int tab) {
        Open("bag.uibag", tab);
        Step(0.5);
    }
    std::set<int64_t> Listed(const std::string& tag) {
        std::set<int64_t> ids;
        for (const script::Value& row : FindListIn(Find("lyList")).Rows())
            if (row.As<Record>()->tag() == tag) ids.insert(row["dataId"].Int());
        return ids;
    }
};

}  // namespace

TEST_F(Bag, BoxesAreOpenedSeveralAtATime) {
    World().FindOrThrow<record::item>({.tmplId = supplyBox}).Set({.stack = 25, .new_ = 1});
    SyncWorld();
    OpenBag(1);
    TakeScreenshot("bagboxes");
    EXPECT_EQ(Text("lbName"), "补给箱");
    EXPECT_EQ(Item(supplyBox)->new_(), 0);
    EXPECT_TRUE(
        RunUntil([&] { return World().FindOrThrow<record::item>({.tmplId = supplyBox}).new_() == 0; }));
    Tap("btUse");
    Step(0.4);
    TakeScreenshot("bagmany");
    EXPECT_EQ(Text("lbChosen"), "10/10");
    Tap("btnMinus");
    EXPECT_EQ(Text("lbChosen"), "9/10");
}

TEST_F(Bag, AHeroTokenGivesOneOfSeveralHeroes) {
    for (int64_t thing : {193, 2101}) World().Add<record::item>({.tmplId = thing, .stack = 1});
    World().DeleteAll<record::heroSoul>();
    SyncWorld();
    OpenBag(1);
    const auto use = [&](const std::string& name) {
        auto& list = FindListIn(Find("lyList"));
        for (int cell = 0; Text("lbName") != name && cell < std::ssize(list.Rows()); ++cell)
            TapAt(list.ViewAt(cell)->ToWorld({30, 30})), Step(0.1);
        Tap("btUse");
        Step(0.5);
    };
    use("英雄信物");
    TakeScreenshot("bagtoken");
    Tap("btnChoose");
    Step(0.5);
    if (Shows("btSure")) Tap("btSure");
    ASSERT_TRUE(RunUntil([&] { return OneRecord<record::heroSoul>() != nullptr; }));
    Step(0.5);
    TakeScreenshot("bagsouls");
    CloseAllSecondaryViews();
    Step(0.5);
    OpenBag(1);
    const int64_t coin = PlayerRecord()->coin();
    use("藏宝图");
    EXPECT_TRUE(RunUntil([&] { return PlayerRecord()->coin() >= coin + 10000; }));
}

// Here the server sends the box's contents later than its reply to the request.
TEST_F(Bag, OpeningABoxShowsItsContents) {
    constexpr int64_t treasureMap = 2101;
    server.quirks = dev::Quirks("later");
    World().DeleteAll<record::item>();
    World().Add<record::item>({.tmplId = treasureMap, .stack = 1});
    SyncWorld();
    OpenBag(1);
    Tap("btUse");
    ASSERT_TRUE(RunUntil([&] { return Shows("bag.uibagget"); }));
    Step(1);
    TakeScreenshot("bagmap");
    EXPECT_TRUE(ShowsTextIn(Find("bag.uibagget"), GetDesc("coin")));
}

TEST_F(Bag, RewardsStayOpenBehindACelebration) {
    Open("bag.uibagget", ToValue(DropList{{DROP_TYPE::Item, supplyBox, 1}}));
    World().FindOrThrow<record::player>().Add({.level = 1});
    SyncWorld();
    ASSERT_TRUE(RunUntil([&] { return Shows("hero.uiownerlevelupgrade"); }));
    Step(4);
    Tap("hero.uiownerlevelupgrade");
    Step(1);
    EXPECT_TRUE(Shows("bag.uibagget"));
    HoldScreen(Scene(), ScreenPriority::Guide, ScreenPriority::Guide);  // simulates a list beside the map
    EXPECT_TRUE(RunUntil([&] { return !Shows("bag.uibagget"); }, 6));
}

TEST_F(Bag, AUsedUpItemIsReplacedByTheNext) {
    World().FindOrThrow<record::item>({.tmplId = supplyBox}).Set({.stack = 1});
    SyncWorld();
    OpenBag(1);
    ASSERT_EQ(Text("lbName"), "补给箱");
    Tap("btUse");
    EXPECT_TRUE(RunUntil([&] { return !Item(supplyBox) && Shows("ndItemSpace"); }));
    TakeScreenshot("bagused");
    EXPECT_NE(FindWidgetIn(Find("bag.uibag"), "lbName")->ScriptText(), "补给箱");
}

TEST_F(Bag, EquipmentThatIsWornOrForgedIsNotInTheBag) {
    World().FindOrThrow<record::equip>({.dataId = freeSwordId}).Set({.forgeEndtime = 5});
    SyncWorld();
    OpenBag(4);
    TakeScreenshot("bagequip");
    EXPECT_EQ(Listed("equip"), (std::set<int64_t>{4, 5, 6, 7}));
    Tap("btTab_1");
    Step(0.5);
    TakeScreenshot("bag");
    EXPECT_EQ(Listed("equip"), (std::set<int64_t>{4, 5, 6, 7}));
    EXPECT_EQ(Listed("item").size(), AllRecords<record::item>().size());
}

TEST_F(Bag, APieceOfEquipmentIsChosen) {
    auto worn = GetRecord<record::equip>(swordId), free = GetRecord<record::equip>(freeSwordId);
    int64_t chosen = 0;
    auto open = [&] {
        Open("bag.uiequipselect", script::Table::List({free, worn}), worn,
             Callback([&](CallArgs args) { chosen = args[0]["dataId"].Int(); }), "装上", "卸下");
        Step(0.5);
    };
    const auto hand = [&] {
        return FindGuidePlace(Find("bag.uiequipselect"), script::Table::List({"other"})).node;
    };
    open();
    TakeScreenshot("equipselect");
    EXPECT_TRUE(Shows("lbHero"));
    EXPECT_FALSE(hand()) << "the hand doesn't point at the worn sword, since a tap would take it off";
    Tap("btSelect");
    Step(0.5);
    EXPECT_EQ(chosen, swordId);
    open();
    Node& list = Find("lyList");
    TapAt(list.ToWorld({55, list.GetSize().height - 55}));
    Step(0.1);
    EXPECT_FALSE(Shows("lbHero"));
    EXPECT_TRUE(hand());
    Tap("btSelect");
    Step(0.5);
    EXPECT_EQ(chosen, freeSwordId);
    chosen = 0;
    open();
    Tap("btClose");
    Step(0.5);
    EXPECT_FALSE(Shows("btSelect"));
    EXPECT_EQ(chosen, 0);
}

TEST_F(Bag, RollingKeepsLockedAttributes) {
    constexpr int64_t aSkill = 27, luckyValue = 5;
    World().DeleteAll<record::equipExAttr>({.equipId = swordId});
    World().Add<record::equipExAttr>({.equipId = swordId, .tmplId = 1, .value = 18});
    World().Add<record::equipExAttr>({.equipId = swordId, .tmplId = aSkill, .value = luckyValue});
    SyncWorld();
    auto extras = AllRecords<record::equipExAttr>({.equipId = swordId});
    ASSERT_EQ(extras.size(), 2u);
    Open("bag.uiequiprand", GetRecord<record::equip>(swordId));
    Step(0.5);
    for (int row : {1, 2}) {
        engine::Node& shown = Find("current_" + std::to_string(row));
        EXPECT_EQ(shown.Find("btHint")->IsVisible(), row == 2)
            << "only the attribute that is a skill has an explanation";
        EXPECT_EQ(shown.Find("imgLucky")->IsVisible(), row == 2);
    }
    TakeScreenshot("equiprandnow");
    Tap("current_1");
    Tap("current_2");
    Tap("btRand_1");  // ignored: every attribute is locked
    Step(0.2);
    EXPECT_EQ(server.requests[MSG_TAG::Equip_RandExAttr], 0);
    Tap("current_2");
    Tap("btRand_1");
    ASSERT_TRUE(RunUntil([&] { return Shows("ndChoice"); }));
    Step(0.3);
    TakeScreenshot("equiprand");
    EXPECT_EQ(extras[0]->randTmplId(), 1);
    const int64_t rolled = extras[1]->randTmplId();
    EXPECT_TRUE(rolled);
    Tap("btSave");
    ASSERT_TRUE(RunUntil([&] { return Shows("ndSingle"); }));
    EXPECT_EQ(extras[0]->tmplId(), 1);
    EXPECT_EQ(extras[1]->tmplId(), rolled);

    // A server may replace the records instead of changing them.
    World().DeleteAll<record::equipExAttr>({.equipId = swordId});
    World().Add<record::equipExAttr>({.equipId = swordId, .tmplId = 1, .value = 18});
    SyncWorld();
    ASSERT_TRUE(RunUntil([&] { return AllRecords<record::equipExAttr>({.equipId = swordId}).size() == 1; }));
    Step(0.2);
    Tap("btRand_1");
    EXPECT_TRUE(RunUntil([&] { return Shows("ndChoice"); })) << "a lock ends when its attribute is gone";
}

TEST_F(Bag, ArtifactsShowTheirRunesAndDrawingsTheirMaterials) {
    constexpr int64_t artifactId = 6;
    World().Add<record::equipSymbol>({.equipId = artifactId, .pos = 1, .tmplId = 5201});
    SyncWorld();
    OpenBag(4);
    TakeScreenshot("bagartifact");
    EXPECT_TRUE(Shows("lbRuneAttr_1"));
    EXPECT_FALSE(Shows("lbRuneAttr_2") || Shows("lbNoRune") || Shows("ndMaterials"));
    Node& list = Find("lyList");
    TapAt(list.ToWorld({165, list.GetSize().height - 55}));
    Step(0.1);
    TakeScreenshot("bagdrawing");
    EXPECT_TRUE(Shows("lbMakes") && Shows("material_1"));
    EXPECT_FALSE(Shows("lbRunes"));
}
