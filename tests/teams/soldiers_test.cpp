// Tests how the player recruits and trains soldier types, on the development server.
#include "app/controls/hintbase.h"
#include "app/controls/scenestack.h"
#include "app/models/guide/guidemgr.h"
#include "config/skills.h"
#include "native/tags/army.h"
#include "record/army.h"
#include "record/goods.h"
#include "record/guide.h"
#include "record/player.h"
#include "rules/army/fieldtables.h"
#include "rules/army/skillmanager.h"
#include "rules/army/soldiermanager.h"
#include "rules/army/soldierprices.h"
#include "rules/city/citywork.h"
#include "rules/clock/timetexts.h"
#include "rules/tables/serialize.h"
#include "support/onlinegame.h"
#include "support/screentexts.h"

namespace {

constexpr int64_t footman = 1101, knight = 1104;

struct SoldierScreens : OnlineGame {
    void SetUp() override {
        OnlineGame::SetUp();
        Enter();
    }
    void Enter() {
        AppStatic->enterScene("soldier.uisoldierlist");
        ASSERT_TRUE(
            RunUntil([&] { return Shows("soldier.uisoldierlist") && Shows("soldier.uitinysoldier"); }));
        Step(2);  // the cards slide in
    }
    ViewBase& Card(int64_t tmplId) {
        script::Value id = tmplId;
        return Find("soldier.uisoldierlist").ScriptCall("getCellBySoldier", {&id, 1}).GetOrThrow<ViewBase>();
    }
    static void TapOn(const ViewBase& view, const char* member) { Tap(*view.BoundNode(member)); }
    static int64_t Of(int64_t tmplId, const char* field) {
        auto type = Soldiers().GetSoldierDataByTmplId(tmplId);
        return type ? type->Int(field) : -1;
    }
    void OpenDetail(int64_t tmplId) {
        TapOn(Card(tmplId), "ndBg");
        ASSERT_TRUE(RunUntil([&] { return Shows("soldier.uisoldiermain"); }));
        Step(0.5);
    }
};

}  // namespace

TEST_F(SoldierScreens, OpenCardsCountNewSoldiers) {
    World()
        .FindOrThrow<record::homesoldier>({.tmplId = footman, .level = Of(footman, "level")})
        .Set({.amount = 777});
    SyncWorld();
    Step(0.1);
    EXPECT_EQ(dynamic_cast<engine::Text&>(*Card(footman).BoundNode("labelAmount")).GetText(), "后备 777");
}

TEST_F(SoldierScreens, ATypeUnlockedOnTheOpenPageCanBeTrained) {
    const auto all = Soldiers().GetRaceSoldiers(SoldierManager::AllRaces);
    const auto missing = std::ranges::find_if(all, [](const auto& entry) { return !entry.owned(); });
    ASSERT_NE(missing, all.end());
    World().Add<record::soldier>({.tmplId = missing->tmplId, .level = missing->level, .new_ = 1});
    SyncWorld();
    Step(0.5);
    EXPECT_TRUE(Card(missing->tmplId).BoundNode("btTrain")->IsVisible());
}

TEST_F(SoldierScreens, ASoldierTypeGainsALevelAndAStar) {
    TakeScreenshot("soldiers");
    OpenDetail(footman);
    EXPECT_EQ(Text("soldierName"), "步兵");
    TakeScreenshot("soldier");
    for (const auto& [row, text] : {std::pair("soldierAttr_1", "每名士兵能承受的伤害。"),
                                    std::pair("soldierAttr_6", "近身作战，克制飞行兵。"),
                                    std::pair("soldierAttr_8", "拥有人类天赋的英雄会让他们更强。")}) {
        Tap(row);
        EXPECT_EQ(Text("attrDesc"), text);
        TakeScreenshot(std::string("soldier_explained_") + row);
        HintBase::CloseHint();
        Step(0.3);
    }
    FieldTables fights;
    for (const char* tag : {"__en", "__kr", ""}) {
        SetMultiLanguage(tag);
        EXPECT_EQ(fights.GetSoldierSkillTmpl(63702)->name, Skills().GetSkillTmpl(63702).name()) << tag;
        localization.InitLanguage();
        EXPECT_EQ(GetDesc("兵种种族", script::Table::New({{"race", 5}})), "兵种传说") << tag;
    }
    int64_t level = Of(footman, "level"), star = Of(footman, "star");
    const auto trained = OneRecord<record::homesoldier>({.tmplId = footman, .level = level});
    ASSERT_TRUE(trained);
    const int64_t amount = trained->amount();
    EXPECT_EQ(Text("lbReserve"), "后备 " + std::to_string(amount));
    Tap("btnUpLv");
    Step(0.5);
    TakeScreenshot("soldier_level");
    Tap("btUpgrade");
    ASSERT_TRUE(
        RunUntil([&] { return Of(footman, "level") == level + 1 && Shows("soldier.uisoldierupeffect"); }));
    TapAt({560, 300});
    EXPECT_TRUE(Shows("soldier.uisoldierupeffect")) << "the page stays until it has shown everything";
    Step(1);
    TakeScreenshot("soldier_risen");
    TapAt({560, 300});
    EXPECT_FALSE(Shows("soldier.uisoldierupeffect"));

    EXPECT_EQ(Text("lbReserve") + "，" + Text("lbFormer"), "后备 0，旧兵 " + std::to_string(amount));

    Tap("btnUpStar");
    Step(0.5);
    TakeScreenshot("soldier_star");
    Tap("btUpgrade");
    ASSERT_TRUE(
        RunUntil([&] { return Of(footman, "star") == star + 1 && Shows("soldier.uisoldierupeffect"); }));
    Step(1);
    TapAt({560, 300});
    Step(0.5);
    TakeScreenshot("soldier_after");
    Tap("btBack");
    EXPECT_TRUE(RunUntil([&] { return Shows("soldier.uisoldierlist"); }));
    Step(1);
    TakeScreenshot("soldiers_veterans");
}

TEST_F(SoldierScreens, TheBarracksOpenFromTheCity) {
    AppStatic->enterScene("city.uicity");
    ASSERT_TRUE(RunUntil([&] { return Shows("city.uicity") && !scenestack.IsChanging(); }));
    Step(2);  // a tap in the moment in which the guide's hand appears is ignored
    TakeScreenshot("city_bar");
    Tap("func_6");
    ASSERT_TRUE(RunUntil([&] { return Shows("soldier.uisoldierlist"); }));
    Tap("btTab_6");
    EXPECT_TRUE(RunUntil([&] { return Shows("lbNone"); })) << "legends need higher barracks";
    Step(0.5);
    TakeScreenshot("soldiers_none");
    Tap("btTab_1");
    EXPECT_TRUE(RunUntil([&] { return !Shows("lbNone"); }));
    Step(0.5);
    Tap("btClose");
    EXPECT_TRUE(RunUntil([&] { return Shows("city.uicity"); }));
}

TEST_F(SoldierScreens, SoldiersAreTrained) {
    int64_t before = OneRecord<record::homesoldier>({.tmplId = footman})->amount();
    TapOn(Card(footman), "btTrain");
    Step(0.5);
    ASSERT_TRUE(Shows("soldier.uisoldierrecruit"));
    const std::string promised = Text("trainTime");
    Tap("btnTrain");
    ASSERT_TRUE(RunUntil([&] { return OneRecord<record::trainsoldier>({.tmplId = footman}) != nullptr; }));
    const auto order = OneRecord<record::trainsoldier>({.tmplId = footman});
    EXPECT_EQ(promised, ClockText(order->endTime() - order->bgTime()));
    Step(0.5);
    EXPECT_FALSE(Shows("soldier.uisoldierrecruit"));
    EXPECT_TRUE(ShowsText("训练开始"));
    EXPECT_EQ(OneRecord<record::homesoldier>({.tmplId = footman})->amount(), before);

    World().DeleteAll<record::trainsoldier>();
    SyncWorld();
    server.DelayReply(MSG_TAG::Soldier_Build, 1000);  // simulates a server that trains soldiers immediately
    TapOn(Card(footman), "btTrain");
    Step(0.5);
    const int64_t amount = std::atoll(Text("labelAmount").c_str());
    Tap("btnTrain");
    Step(0.5);
    World().FindOrThrow<record::homesoldier>({.tmplId = footman}).Add({.amount = amount});
    SyncWorld();
    server.Broadcast(TqrNetMsg(MSG_TAG::Soldier_Build).Write(""));
    EXPECT_TRUE(RunUntil([&] { return ShowsText(base::Format("获得步兵x%d", amount)); })) << amount;
}

// The training begins even if the connection stalls between the reply to the purchase and its records.
TEST_F(SoldierScreens, APaidTrainingPlaceIsUsedAtOnce) {
    World().FindOrThrow<record::player>().Set({.trainer = 3});
    SyncWorld();
    const int64_t now = server.FirstLord()->Now();
    for (int place = 1; place <= TrainSlotCount(); ++place)
        World().Add<record::trainsoldier>(
            {.tmplId = knight, .level = 1, .amount = 5, .bgTime = now, .endTime = now + 7200});
    SyncWorld();
    TapOn(Card(footman), "btTrain");
    Step(0.5);
    Tap("btnTrain");
    Step(1);
    if (Shows("base.view.uialert")) Tap("btCancel");  // declines the monthly card
    Step(1);
    ASSERT_TRUE(Shows("base.view.uialertbuy"));
    server.quirks = dev::Quirks("later:7");
    Tap("btSure");
    EXPECT_TRUE(RunUntil([] { return OneRecord<record::trainsoldier>({.tmplId = footman}) != nullptr; }, 20))
        << "the player is asked only once to pay";
}

TEST_F(SoldierScreens, TheProposedAmountIsAffordable) {
    const int64_t level = OneRecord<record::soldier>({.tmplId = footman})->level();
    constexpr int food = 2;  // after coin
    Soldiers().GetSoldierTemplate(footman).buildCost().Sub(level).Sub(food).Set("value", 16);
    World().FindOrThrow<record::player>().Set({.wood = 1000, .warstatus = 2});  // lowers the price
    SyncWorld();
    TapOn(Card(footman), "btTrain");
    Step(0.5);
    EXPECT_TRUE(Text("labelAmount").starts_with("62/")) << Text("labelAmount");
    Tap("btnTrain");
    EXPECT_TRUE(RunUntil([&] { return OneRecord<record::trainsoldier>({.tmplId = footman}) != nullptr; }));
}

TEST_F(SoldierScreens, ATypeIsUnlockedWithItsBadges) {
    ASSERT_EQ(Of(knight, "level"), -1);
    OpenDetail(knight);
    TakeScreenshot("soldier_locked");
    const auto place = [&] {
        return FindGuidePlace(Find("soldier.uisoldier"), script::Table::List({"unlock"}));
    };
    auto& badges = World().FindOrThrow<record::item>({.tmplId = 2000 + knight});
    const int64_t amount = badges.stack();
    badges.Set({.stack = 19});
    SyncWorld();
    EXPECT_TRUE(place().lacks && !place().node) << "no hand at a price that the player can't pay";
    badges.Set({.stack = amount});
    SyncWorld();
    EXPECT_TRUE(place().node);
    for (const float side : {-40.f, 40.f}) {
        TapAt(Find("ndItem").ToWorld({side, 0}));
        EXPECT_TRUE(RunUntil([&] { return Shows("hint.hintcost"); }))
            << "a tap anywhere on the badges explains them";
        HintBase::CloseHint();
        Step(0.3);
    }
    Tap("btUnlock");
    ASSERT_TRUE(RunUntil([&] { return Of(knight, "level") == 1 && Shows("btnUpLv"); }));
    ASSERT_TRUE(RunUntil([&] { return Shows("soldier.uinewsoldier"); }));
    Step(0.5);
    Tap("btClose");
    EXPECT_FALSE(Shows("soldier.uinewsoldier"));
    Tap("btSwapRight");
    Step(0.5);
    EXPECT_NE(Text("soldierName"), "重甲骑士");
}

TEST_F(SoldierScreens, AnEffectIsSharedWithAnotherType) {
    OpenDetail(footman);
    Tap("effectTab_2");
    Step(0.3);
    TakeScreenshot("soldier_together");
    Tap("btLvup");
    ASSERT_TRUE(
        RunUntil([] { return OneRecord<record::soldierUniteSkill>({.pos = 1, .level = 1}) != nullptr; }));
    Step(0.5);
    TakeScreenshot("soldier_together_active");
    EXPECT_FALSE(Shows("btLvup")) << "the next level needs more stars of the other type";
    Tap("imgFrame");
    Step(0.5);
    EXPECT_EQ(Text("soldierName"), "弓箭手");
}

TEST_F(SoldierScreens, ASharedEffectDescribesItsLevel) {
    World().Add<record::soldier>({.tmplId = 1103, .level = 1, .star = 3});
    SyncWorld();
    Step(1);
    if (Shows("soldier.uinewsoldier")) Tap("btClose");
    Step(0.5);
    OpenDetail(knight);
    Tap("btUnlock");
    ASSERT_TRUE(RunUntil([&] { return Shows("soldier.uinewsoldier"); }));
    Step(0.5);
    Tap("btClose");
    Tap("effectTab_2");
    Step(0.3);
    const auto tells = [&](const char* label, const char* amount) {
        return Text(label).find(amount) != std::string::npos;
    };
    EXPECT_TRUE(tells("lbDesc", "追击率") && tells("lbDesc", "+1%")) << Text("lbDesc");
    TakeScreenshot("soldier_together_first");
    for (int level : {1, 2}) {
        Tap("btLvup");
        ASSERT_TRUE(
            RunUntil([&] { return OneRecord<record::soldierUniteSkill>({.level = level}) != nullptr; }));
        Step(0.5);
    }
    EXPECT_TRUE(tells("lbDesc", "+1.5%")) << Text("lbDesc");
    EXPECT_TRUE(tells("lbCondition", "+2%")) << Text("lbCondition");
    TakeScreenshot("soldier_together_levels");
}

TEST_F(SoldierScreens, AGuideLeadsToSharedEffects) {
    World().DeleteAll<record::task>();  // the tasks' guide hands would come first
    SyncWorld();
    AppStatic->enterScene("worldmap.mapscene");
    Step(3);
    Guides().AddClientGuide(Config("opt", 451).Sub("opt").Sub(1).Sub("param").Sub(1));
    for (const char* follows : {"soldier.uisoldierlist", "soldier.uisoldiermain", "btLvup", ""}) {
        ASSERT_TRUE(RunUntil([&] { return Shows("touchArea"); })) << follows;
        Step(1);
        Tap("touchArea");
        if (*follows) ASSERT_TRUE(RunUntil([&] { return Shows(follows); })) << follows;
    }
    EXPECT_TRUE(RunUntil([] { return OneRecord<record::soldierUniteSkill>({.level = 1}) != nullptr; }));
}

TEST_F(SoldierScreens, AResetRefundsAPartOfTheCost) {
    World().FindOrThrow<record::soldier>({.tmplId = footman}).Set({.level = 30});
    SyncWorld();
    OpenDetail(footman);
    Tap("btResetLv");
    Step(0.5);
    TakeScreenshot("soldier_reset");
    EXPECT_EQ(ResetRefund(footman, 30, true).size(), 5u);
    EXPECT_TRUE(Shows("dropList_5")) << "soldierium is given back, too";
    int64_t coin = PlayerRecord()->coin();
    std::string promised = Text("lbAmt");
    EXPECT_FALSE(promised.empty());
    Tap("btReset");
    ASSERT_TRUE(RunUntil([] { return Of(footman, "level") == 1; }));
    EXPECT_GT(PlayerRecord()->coin(), coin);
    Step(0.5);
    Tap("btResetLv");
    EXPECT_FALSE(Shows("soldier.uisoldierreset")) << "a type of level 1 has nothing to reset";
}

// The game first offers another training place. If the player declines, it offers to finish the training that
// ends first.
TEST_F(SoldierScreens, MoreTrainingPlacesAreOfferedWhenAllAreTaken) {
    auto orders = [] { return RunningTrainings().size(); };
    World().FindOrThrow<record::player>().Set({.trainer = 1});
    World().DeleteAll<record::task>({.tmplId = 50223});  // a guide's hand would cover the cards
    SyncWorld();
    auto train = [&](int64_t tmplId) {
        TapOn(Card(tmplId), "btTrain");
        Step(0.5);
        Tap("btnTrain");
        Step(0.5);
    };
    train(footman);
    ASSERT_TRUE(RunUntil([&] { return orders() == 1; }));
    Step(1);
    train(1102);
    ASSERT_TRUE(Shows("base.view.uialertbuy"));
    EXPECT_TRUE(Text("alertDesc").starts_with("兵营训练队列已满"))
        << "the question says that the queue is full";
    int64_t gold = PlayerRecord()->gold();
    const int64_t price = City().GetBuyTrainerTmpl().Sub(1).Int("value");
    TakeScreenshot("soldier_places");
    Tap("btSure");
    ASSERT_TRUE(RunUntil([&] { return orders() == 2; }))
        << "the training begins by itself after the purchase";
    EXPECT_EQ(PlayerRecord()->trainer(), 2);
    EXPECT_EQ(PlayerRecord()->gold(), gold - price);
    // The next training place requires the monthly card.
    int64_t now = server.FirstLord()->Now();
    World().FindOrThrow<record::player>().Set({.trainer = 3});
    World().Add<record::trainsoldier>(
        {.tmplId = footman, .level = 1, .amount = 5, .bgTime = now, .endTime = now + 100});
    SyncWorld();
    Step(1);
    train(footman);
    ASSERT_TRUE(Shows("base.view.uialert"));
    Tap("btCancel");
    Step(0.5);
    ASSERT_TRUE(Shows("base.view.uialertbuy"));
    gold = PlayerRecord()->gold();
    Tap("btSure");
    ASSERT_TRUE(RunUntil([&] { return orders() == 3 && RunningTrainings().front()->amount() != 5; }));
    EXPECT_EQ(PlayerRecord()->gold(), gold - 2) << "each minute that has begun costs a gem";
}
