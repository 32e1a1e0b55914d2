// The workshop's pages except the forge (forge_test.cpp), on the development server.
#include "app/controls/messagedelegate.h"
#include "app/controls/popup.h"
#include "app/controls/tableviewutil.h"
#include "app/controls/viewstack.h"
#include "app/views/hero/heroequipment.h"
#include "config/equipment.h"
#include "devserver/economy.h"
#include "native/tags/goods.h"
#include "record/army.h"
#include "record/city.h"
#include "record/goods.h"
#include "record/player.h"
#include "rules/economy/currencymanager.h"
#include "rules/economy/itemmanager.h"
#include "rules/economy/vendormgr.h"
#include "rules/records/mergeinfo.h"
#include "rules/records/records.h"
#include "support/onlinegame.h"

using namespace engine;

namespace {

struct Workshop : OnlineGame {
    Workshop() { account = "lord15"; }  // this account has a smithy
    void OpenPage(const char* name, int smithyLevel = 10) {
        World().FindOrThrow<record::homebuilding>({.tmplId = smithy}).Set({.level = smithyLevel});
        SyncWorld();
        Open(name)->SetPosition(568, 320);
        Step(0.3);
    }
    int64_t Stack(int64_t item) {
        const auto stack = OneRecord<record::item>({.tmplId = item});
        return stack ? stack->stack() : 0;
    }
    // Taps a cell, counted from 0, of the last list in the node.
    void TapCell(const std::string& area, int index) {
        std::shared_ptr<ListView> list;
        for (const NodePtr& child : Find(area).Children())
            if (auto found = std::dynamic_pointer_cast<ListView>(child)) list = found;
        Node& cell = *list->ViewAt(index);
        TapAt(cell.ToWorld({30, 30}));
    }
    static constexpr int64_t smithy = 129;
};

}  // namespace

TEST_F(Workshop, EquipmentIsMeltedDownByItsQuality) {
    World().Add<record::equip>({.tmplId = 1050001});  // quality 5 without a star
    // A reforged piece whose result is still to be chosen.
    World().Add<record::equip>({.tmplId = 1050001, .randTmplId = 1050002});
    // A piece with a new attribute that is still to be accepted.
    const int64_t rolled = World().Add<record::equip>({.tmplId = 1050001}).id();
    World().Add<record::equipExAttr>({.equipId = rolled, .tmplId = 1, .randTmplId = 2});
    OpenPage("bag.uiequipdepose");
    TakeScreenshot("workshop_melt");
    const int64_t iron = PlayerRecord()->iron();
    Tap("btDecompose");
    EXPECT_EQ(server.requests[MSG_TAG::Equip_DissolveEx], 0);
    Tap("box_5");
    EXPECT_EQ(Text("lbIron"), "获得铁锭 1000");
    server.RefuseNext(MSG_TAG::Equip_DissolveEx, "稍后再试");
    Tap("btDecompose");
    ASSERT_TRUE(RunUntil([] { return !MsgDelegate.IsWaiting(MSG_TAG::Equip_DissolveEx); }));
    EXPECT_TRUE(OneRecord<record::equip>({.tmplId = 1050001}));
    Tap("btDecompose");
    ASSERT_TRUE(RunUntil([&] { return AllRecords<record::equip>({.tmplId = 1050001}).size() == 2; }));
    EXPECT_TRUE(GetRecord<record::equip>(rolled));
    EXPECT_EQ(PlayerRecord()->iron(), iron + 1000);
    CloseAllSecondaryViews();
    Step(0.5);
    Tap("box_4");
    Tap("btDecompose");
    ASSERT_TRUE(RunUntil([] { return !OneRecord<record::equip>({.tmplId = 3043002}); }));
    EXPECT_TRUE(OneRecord<record::equip>({.tmplId = 5040001}))
        << "equipment that gives no iron isn't melted down, whatever its quality is";
}

TEST_F(Workshop, ASetDrawingRaisesAPieceThatThePlayerChooses) {
    constexpr int64_t drawing = 5111, plain = 1050001, made = 1053002;  // the player has one "made" already
    World().FindOrThrow<record::player>().Set({.stone = 50000});
    World().FindOrThrow<record::homebuilding>({.tmplId = smithy}).Set({.level = 8});
    SyncWorld();
    Open("bag.uibag", 4);
    Step(0.5);
    for (int cell = 0; Text("lbName") != "圣光长剑图纸" && cell < 12; ++cell)
        TapCell("lyList", cell), Step(0.2);
    Tap("btCombine");
    ASSERT_TRUE(RunUntil([&] { return Shows("bag.uiequipshopupgrade"); }));
    Step(0.5);
    EXPECT_TRUE(Shows("lbNoSelection"));
    TapCell("lyList", 0);
    Step(0.2);
    EXPECT_TRUE(Shows("lbCant")) << "a piece that the drawing makes is no material for it";
    const int64_t piece = World().Add<record::equip>({.tmplId = plain}).id();
    World().Add<record::equipExAttr>({.equipId = piece, .tmplId = 1});
    SyncWorld();
    TakeScreenshot("workshop_upgrade");
    const auto priced = [this](const char* part) {
        return dynamic_cast<engine::Text&>(*Find("price_1").Find(part)).GetText();
    };
    EXPECT_EQ(priced("lbStack"), "50000/30000");
    EXPECT_EQ(priced("lbName"), Currencies().GetCurrencyName(CURRENCY_TYPE::Stone));
    EXPECT_FALSE(Shows("btUpgrade"));
    Tap("lyMaterial");
    Step(0.5);
    Tap("btSelect");
    Step(0.5);
    Tap("btUpgrade");
    ASSERT_TRUE(RunUntil([] { return !OneRecord<record::item>({.tmplId = drawing}); }));
    EXPECT_EQ(AllRecords<record::equip>({.tmplId = made}).size(), 2u);
    EXPECT_FALSE(OneRecord<record::equip>({.tmplId = plain}));
    EXPECT_EQ(AllRecords<record::equipExAttr>({.equipId = piece}).size(), 4u)
        << "all extra attributes are drawn again";
    while (ViewStack.size()) ViewStack.popView();
}

TEST_F(Workshop, ASuitIsRolledAndKept) {
    auto& piece = World().Add<record::equip>({.tmplId = 1043002, .randTmplId = 1043003});  // rolled already
    OpenPage("bag.uiequipshopsuit");
    TakeScreenshot("workshop_suit");
    EXPECT_TRUE(Shows("btSave"));
    Tap("btSave");
    ASSERT_TRUE(RunUntil([&] { return Shows("btRoll"); }));
    EXPECT_EQ(piece.tmplId(), 1043003);
    Tap("btRoll");
    ASSERT_TRUE(RunUntil([&] { return Shows("btSave"); }));
    Tap("btCancel");
    ASSERT_TRUE(RunUntil([&] { return Shows("btRoll"); }));
    EXPECT_EQ(piece.tmplId(), 1043003);
}

TEST_F(Workshop, ABetterArtifactConsumesALesserOne) {
    World().FindOrThrow<record::item>({.tmplId = 5101});
    World().Add<record::item>({.tmplId = 5102, .stack = 1});
    World().FindOrThrow<record::item>({.tmplId = 5201}).Set({.stack = 9});
    World().Add<record::item>({.tmplId = 5202, .stack = 9});
    OpenPage("bag.uiequipshopartifact", 4);  // at this level the smithy makes only horns
    TapCell("lyList", 0);  // selects the horn with a star
    Step(0.1);
    ASSERT_TRUE(Shows("imgPlus"));
    TakeScreenshot("workshop_artifact");
    Tap("btMake");
    EXPECT_EQ(server.requests[MSG_TAG::Vendor_Buy], 0) << "nothing is made without the lesser artifact";
    auto& horn = World().FindOrThrow<record::equip>({.tmplId = 5040001});
    for (const int64_t hero : {World().FindOrThrow<record::hero>().id(), int64_t{0}}) {
        horn.Set({.heroId = hero});
        SyncWorld();
        Tap("imgPlus");
        Step(0.5);
        EXPECT_EQ(Shows("bag.uitreasureselect"), !hero) << "an artifact that a hero wears can't be chosen";
    }
    TakeScreenshot("workshop_picker");
    Tap("btSelect");
    Step(0.5);
    const size_t artifacts = AllRecords<record::equip>().size();
    Tap("btMake");
    ASSERT_TRUE(RunUntil([&] { return server.requests[MSG_TAG::Vendor_Buy] == 1 && Shows("bag.uibagget"); }));
    EXPECT_EQ(AllRecords<record::equip>().size(), artifacts) << "one artifact replaces another one";
}

// The first change that arrives belongs to an earlier gain, so it doesn't contain the price of the rune yet.
TEST_F(Workshop, TheCostOfARuneIsShownBeforeTheNext) {
    OpenPage("bag.uiequipshoprunic");
    EXPECT_NE(Text("lbAttr_1").find("60"), std::string::npos)
        << "the page shows the bonus of the chosen rune";
    const script::Table rune = Vendor().getVendorList(1).back();
    for (int column = 2; column <= VendorMgr::columns; ++column)
        if (const Cost cost = VendorMgr::CostOf(rune, column); cost.type)
            dev::Give(*server.FirstLord(), {{cost.type, cost.param, cost.value * 3}});
    SyncWorld();
    const Cost material = VendorMgr::CostOf(rune, 2);
    const int64_t before = Stack(material.param);
    server.quirks = dev::Quirks("later:0.9");
    World().Add<record::item>({.tmplId = 5102, .stack = 1});
    server.FirstLord()->SendChanges();
    Step(1);
    Tap("btMake");
    Step(0.5);
    EXPECT_EQ(Stack(material.param), before);
    ASSERT_TRUE(RunUntil([] { return engine::TheEngine().touches.IsEnabled(); }));
    EXPECT_LT(Stack(material.param), before);
}

TEST_F(Workshop, MaterialsFollowTheColumnsOfTheTable) {
    script::Table horn = Vendor().getVendorTmpl(11);
    std::map<std::string, script::Value> former;
    const auto put = [&](const std::string& name, const script::Value& value) {
        former.try_emplace(name, horn[name]);
        horn.Set(name, value);
    };
    const auto shown = [&] {
        OpenPage("bag.uiequipshopartifact", 3);  // at this level the smithy makes only this artifact
        const std::pair groups{Shows("ndMaterials_1"), Shows("ndMaterials_2")};
        TakeScreenshot("workshop_materials");
        Find("bag.uiequipshopartifact").RemoveFromParent();
        return groups;
    };
    EXPECT_EQ(shown(), std::pair(true, false));
    for (const char* column : {"2", "4"}) put(std::string("costType") + column, 0);
    EXPECT_EQ(shown(), std::pair(false, false))
        << "an artifact that costs only stones shows no other materials";
    for (const auto& [name, value] : {std::pair{"costType8", 4}, {"costParam8", 5101}, {"costValue8", 1}})
        put(name, value);
    EXPECT_EQ(shown(), std::pair(false, true));
    for (const auto& [name, value] : former) horn.Set(name, value);
}

TEST_F(Workshop, DrawingsOfOneKindAreTraded) {
    World().FindOrThrow<record::item>({.tmplId = 5101}).Set({.stack = 3});
    OpenPage("bag.uiequipshopdrawing");
    Tap("btReset");
    EXPECT_EQ(server.requests[MSG_TAG::Equip_RandChart], 0);
    for (int sheet = 0; sheet < 3; ++sheet) TapCell("lyList", sheet);
    Step(0.2);
    TakeScreenshot("workshop_drawings");
    Tap("btReset");
    ASSERT_TRUE(RunUntil([&] { return Shows("ndResult"); }));
    int64_t sheets = 0;
    for (const auto& item : AllRecords<record::item>())
        if (const script::Table drawing = Items().GetEquipChart(item->tmplId());
            drawing && drawing.Int("star") == 0)
            sheets += item->stack();
    EXPECT_EQ(sheets, 1) << "three drawings are traded for one with as many stars";
}

TEST_F(Workshop, TheListDropsTradedDrawingsAndAddsTheNewOne) {
    auto& drawings = World().FindOrThrow<record::item>({.tmplId = 5101});
    drawings.Set({.stack = 3});
    OpenPage("bag.uiequipshopdrawing");
    drawings.Set({.stack = 5});
    SyncWorld();
    for (int sheet = 0; sheet < 3; ++sheet) TapCell("lyList", sheet);
    server.quirks = dev::Quirks("later");
    Tap("btReset");
    ASSERT_TRUE(RunUntil([&] { return Stack(5101) < 5; }));
    Step(0.5);
    const auto list = std::dynamic_pointer_cast<ListView>(Find("lyList").Children().front());
    EXPECT_EQ(list->Rows().size(), 4u) << "the list keeps two drawings, the one of a set and the new one";
}

TEST_F(Workshop, TheResultsOfTenEngravingsFillTwoRows) {
    World().FindOrThrow<record::player>().Set({.stone = 200000});
    OpenPage("bag.uitreasureengraved");
    TakeScreenshot("workshop_engraving");
    Node& ten = *Find("stage_2").Find("btEngrave");
    Tap(ten);
    ASSERT_TRUE(RunUntil([&] { return Shows("bag.uibagget"); }));
    Step(2);
    TakeScreenshot("workshop_engraved");
    std::set<float> rows;
    for (const NodePtr& prize : Find("ndItem").Children()) rows.insert(prize->Position().y);
    EXPECT_EQ(rows.size(), 2u);
}

TEST_F(Workshop, RunesAreSetIntoAnArtifactAndTakenOut) {
    const int64_t artifact = 6;
    OpenPage("bag.uitreasureengraved");
    Open("bag.uitreasureaddrune", artifact);
    Step(0.5);
    Tap("slot_1");
    Step(0.5);
    const int64_t before = Stack(5201);
    Tap("btSelect");
    ASSERT_TRUE(RunUntil([&] { return OneRecord<record::equipSymbol>({.equipId = artifact}) != nullptr; }));
    EXPECT_EQ(Stack(5201), before - 1);
    Step(0.5);
    TakeScreenshot("workshop_runes");
    Tap("btOffAll");
    ASSERT_TRUE(RunUntil([&] { return !OneRecord<record::equipSymbol>({.equipId = artifact}); }));
    EXPECT_EQ(Stack(5201), before);
}

TEST_F(Workshop, AnUnsuitableArtifactCanBeTakenOff) {
    constexpr int64_t forAnotherKind = 5040004;
    const auto& hero = World().FindOrThrow<record::hero>();
    auto& worn = World().Add<record::equip>({.tmplId = forAnotherKind, .heroId = hero.dataId()});
    SyncWorld();
    const auto piece = GetRecord<record::equip>(worn.dataId());
    ASSERT_FALSE(IsWearableBy(MergeInfo({piece, Items().GetEquipTemplate(forAnotherKind)}),
                              GetRecord<record::hero>(hero.dataId())));
    ChooseEquipment(HeroInfo(GetRecord<record::hero>(hero.dataId())), treasureType, piece);
    Step(0.5);
    EXPECT_EQ(Text("lbName"), Items().GetEquipTemplate(forAnotherKind).name());
    Tap("btSelect");
    EXPECT_TRUE(RunUntil([&] { return piece->heroId() == 0; }));
}
