// Plays a week of an army with the player's taps: recruits and trains soldiers, teaches and equips a hero,
// gives her a team, loses a fight, refills the team and wins. Only training and fights may change the number
// of soldiers.
#include "app/views/team/uihomesoldierlist.h"
#include "app/views/worldmap/playernode.h"
#include "config/heroes.h"
#include "engine/loadingbar.h"
#include "record/army.h"
#include "record/goods.h"
#include "rules/army/soldiermanager.h"
#include "rules/army/teammgr.h"
#include "rules/city/citywork.h"
#include "rules/clock/servertime.h"
#include "rules/hero/heromanager.h"
#include "rules/world/buildingmanager.h"
#include "worldmap/traveller.h"

namespace {

constexpr int tavern = 2, heroes = 4, barracks = 6, drillGround = 7;  // buttons of the city's bar
constexpr int64_t footman = 1101, elvenBlade = 1301, ranger = 311, leaderOfTheFirst = 514,
                  leaderOfTheThird = 513, outpost = 1051001;

struct ArmyWeek : Traveller {
    void SetUp() override {
        Traveller::SetUp();
        MakeRoomInTeams();
        AppStatic->enterScene("city.uicity");
        ASSERT_TRUE(IsAt("btOutCity"));
        Step(2);
    }
    bool IsAt(const std::string& node) {
        return RunUntil([&] { return Shows(node) && !scenestack.IsChanging(); });
    }
    void GoTo(int door, const std::string& screen) {
        Tap("func_" + std::to_string(door));
        ASSERT_TRUE(IsAt(screen)) << screen;
        Step(1);
    }
    void GoHome(const std::string& cross = "btClose") {
        Tap(cross);
        ASSERT_TRUE(IsAt("btOutCity"));
        Step(0.5);
    }
    // Expects the player back at the land's start. Then opens the comparison with the enemy, and follows its
    // link to the screen where the player can improve what the enemy was better at.
    void LearnFromDefeat() {
        ASSERT_TRUE(RunUntil([&] { return Shows("combat.uicontraststrong"); }));
        const WorldMapConfig& land = *Map().m_tMapConfig;
        EXPECT_LT(Map().m_groundLayer->sprPlayer->Position().Distance(land.TileCenter(land.startpos)), 100);
        Step(0.5);
        TakeScreenshot("week_lost");
        Tap("btnContrast");
        ASSERT_TRUE(RunUntil([&] { return Shows("combat.uicombatcontrast"); }));
        Step(0.5);
        TakeScreenshot("week_compared");
        Tap("btnUp_1");
        ASSERT_TRUE(RunUntil([&] { return Shows("combat.uicombatstrong"); }));
        Step(0.5);
        TakeScreenshot("week_ways");
        Tap("btTab_1");
        ASSERT_TRUE(IsAt("soldier.uisoldierlist"));
    }
    // Counts all soldiers. Only training and fights may change the sum.
    int64_t Everybody() {
        int64_t sum = 0;
        for (const char* tag : {"homesoldier", "teamsoldier"})
            for (const dev::Row* row : World().All(tag)) sum += row->Int("amount");
        for (const auto& order : RunningTrainings()) sum += order->amount();
        return sum;
    }
    int64_t AmountInReserve(int64_t type) {
        int64_t sum = 0;
        for (const auto* row : World().All<record::homesoldier>({.tmplId = type})) sum += row->amount();
        return sum;
    }
    // Trains as many soldiers as possible, or only a few.
    void Train(int64_t type, bool few) {
        script::Value id = type;
        auto& card =
            Find("soldier.uisoldierlist").ScriptCall("getCellBySoldier", {&id, 1}).GetOrThrow<ViewBase>();
        engine::Node& train = *card.BoundNode("btTrain");
        Tap(train);
        Step(0.5);
        const int64_t before = Everybody();
        if (few) TapAt(Find("sliderBuy").ToWorld({0.05f, 5}));
        TakeScreenshot("week_training");
        Tap("btnTrain");
        ASSERT_TRUE(RunUntil([&] { return Everybody() > before; }));
        Step(0.5);
    }
    void OpenTeam(int number) {
        GoTo(drillGround, "team.uiteam");
        Tap("btTab_" + std::to_string(number));
        Step(1);
    }
    engine::Vec2 PlaceInTeam(int64_t number) {
        return Find("team.uiteampage").Find("nodeSoldier_" + std::to_string(number))->ToWorld({0, 0});
    }
    engine::Vec2 PlaceInReserve(int64_t type) {
        for (const auto& card : dynamic_cast<UIHomeSoldierList&>(Find("team.uihomesoldierlist")).Cards())
            if (card->IsVisible() && card->homeSoldierData && card->homeSoldierData->kind.tmplId == type)
                return card->ToWorld({0, 0});
        ADD_FAILURE() << "no soldiers of type " << type << " in the reserve";
        return {};
    }
    int Attack() {
        return std::stoi(dynamic_cast<engine::Widget&>(*Find("heroAttr_1").Find("attrVal")).ScriptText());
    }
    void Pass(int64_t seconds) {
        const int64_t then = ServerTime() + seconds;
        while (ServerTime() < then) {
            Step(std::min<double>(20, static_cast<double>(then - ServerTime())));
            for (int frame = 0; frame < 5; ++frame) Step();
        }
    }
};

}  // namespace

TEST_F(ArmyWeek, CanBePlayedThrough) {
    int64_t everybody = Everybody();

    // Monday: recruits heroes in the tavern.
    const size_t before = AllRecords<record::hero>().size();
    GoTo(tavern, "tavern.uitavern");
    TakeScreenshot("week_tavern");
    Tap("btBuy_3");
    ASSERT_TRUE(RunUntil(
        [&] {
            if (Shows("tavern.uitavernrarehero")) Step(0.6), Tap("touchNode"), Step(0.3);
            return Shows("optTab_3");
        },
        60));
    TakeScreenshot("week_recruits");
    EXPECT_GT(AllRecords<record::hero>().size(), before);
    Tap("btClose");
    ASSERT_TRUE(RunUntil([&] { return !Shows("tavern.uitavernresult"); }));
    GoHome();
    // Tuesday: trains soldiers for the new week.
    GoTo(barracks, "soldier.uisoldierlist");
    const int64_t atHome = AmountInReserve(footman);
    Train(footman, false);
    const int64_t ordered = Everybody() - everybody;
    EXPECT_GT(ordered, 0);
    everybody += ordered;
    GoHome();
    Pass(OneRecord<record::trainsoldier>()->endTime() - ServerTime() + 1);
    ASSERT_TRUE(RunUntil([&] { return AmountInReserve(footman) == atHome + ordered; }));

    // Wednesday: the ranger learns a spell and gets a sword.
    GoTo(heroes, "hero.uiherolist");
    TapAt({95, 205});  // the first card
    ASSERT_TRUE(RunUntil([&] { return Shows("hero.uiheromain"); }));
    Step(0.5);
    const std::string name = Heroes().GetHeroTemplate(ranger).name();
    while (Shows("btSwapLeft")) Tap("btSwapLeft"), Step(0.4);
    while (Text("heroName") != name && Shows("btSwapRight"))
        Tap("btSwapRight"), Step(0.4);  // the best of the rangers comes first
    ASSERT_EQ(Text("heroName"), name);
    const int64_t hero = OneRecord<record::hero>({.tmplId = ranger, .level = 8})->dataId();
    Tap("heroSkill_1");
    Step(0.5);
    Tap("btLearn");
    ASSERT_TRUE(RunUntil([&] { return OneRecord<record::heroskill>({.heroId = hero}) != nullptr; }));
    Step(0.5);
    const int attack = Attack();
    Tap("equips_1");
    Step(0.5);
    TakeScreenshot("week_sword");
    Tap("btSelect");
    ASSERT_TRUE(RunUntil([&] { return OneRecord<record::equip>({.heroId = hero}) != nullptr; }));
    Step(0.5);
    TakeScreenshot("week_hero");
    EXPECT_GT(Attack(), attack);
    GoHome("btn_cancel");

    // Thursday: the ranger becomes the leader of the second team. Better heroes without a team, who would
    // come first in the list, are deleted.
    for (auto* other : World().All<record::hero>())
        if (Heroes().GetHeroTemplate(other->tmplId()).quality() > 3 &&
            !World().FindOne<record::team>({.heroId = other->id()}))
            World().Delete(*other);
    SyncWorld();
    OpenTeam(2);
    Tap("btnOpt_1");
    Step(0.5);
    TakeScreenshot("week_leaders");
    engine::Node& list = Find("lyHeroList");
    float x = 60;
    for (const auto& other : Heroes().GetHeroList()) {
        if (other->dataId() == hero) break;
        if (other->tmplId() != leaderOfTheFirst && other->tmplId() != leaderOfTheThird)
            x += 118;  // heroes of the same type as a leader aren't offered
    }
    TapAt(list.ToWorld({x, 70}));
    Tap("btSure");
    Step(0.5);
    if (Shows("base.view.uialert")) Tap("btSure");  // confirms that she leads fewer soldiers
    ASSERT_TRUE(RunUntil([&] { return OneRecord<record::team>({.pos = 2})->heroId() == hero; }));
    ASSERT_TRUE(RunUntil([&] { return !Shows("team.uiteamcreate"); }));
    EXPECT_EQ(Everybody(), everybody);
    Tap("btnOpt_2");
    const auto team = OneRecord<record::team>({.pos = 2});
    const int64_t full = Teams().SlotCapacity(team);
    ASSERT_TRUE(RunUntil([&] {
        return OneRecord<record::teamsoldier>(
                   {.teamId = team->dataId(), .tmplId = footman, .amount = full}) != nullptr;
    }));
    Step(0.5);
    // Declines to upgrade the team's older soldiers. New recruits can't join a stack of another level.
    if (Shows("btCancel")) Tap("btCancel");
    Step(0.5);
    TakeScreenshot("week_team");
    EXPECT_EQ(Everybody(), everybody);
    GoHome();

    Pass(2 * 1800);
    // Friday: attacks an outpost with a few recruits, which the recruiting office had ready.
    GoTo(barracks, "soldier.uisoldierlist");
    Train(elvenBlade, true);
    GoHome();
    const int64_t recruits = AmountInReserve(elvenBlade);
    ASSERT_TRUE(recruits > 0 && recruits < 5) << recruits;
    everybody += recruits;
    OpenTeam(1);
    for (const auto& troop : AllRecords<record::teamsoldier>({.teamId = 1})) {
        Drag(PlaceInTeam(troop->pos()), {600, 20});
        Step(0.5);
    }
    Drag(PlaceInReserve(elvenBlade), PlaceInTeam(1));
    ASSERT_TRUE(RunUntil(
        [] { return OneRecord<record::teamsoldier>({.teamId = 1, .tmplId = elvenBlade}) != nullptr; }));
    ASSERT_EQ(AllRecords<record::teamsoldier>({.teamId = 1}).size(), 1u);
    EXPECT_EQ(Everybody(), everybody);
    Step(0.5);
    TakeScreenshot("week_alone");
    GoHome();
    Tap("btOutCity");
    ASSERT_TRUE(IsAt("worldmap.mapscene"));
    Step(4);
    Visit(outpost, "worldmap.ui.hintoutpost");
    Lose();
    EXPECT_LT(Everybody(), everybody) << "the defeat costs soldiers, except for those whom the church saves";
    everybody = Everybody();
    EXPECT_FALSE(Buildings().IsBuildingOpened(outpost));
    LearnFromDefeat();

    // Saturday: other soldiers replace the fallen ones. Sunday: these soldiers take the outpost.
    AppStatic->enterScene("team.uiteam");
    ASSERT_TRUE(IsAt("team.uiteampage"));
    Step(1);
    TakeScreenshot("week_after");
    Tap("btnOpt_2");
    ASSERT_TRUE(RunUntil([&] {
        for (const auto& slot : AllRecords<record::teamsoldier>({.teamId = 1, .tmplId = footman}))
            if (slot->amount() >= Teams().SlotCapacity(GetRecord<record::team>(1))) return true;
        return false;
    }));
    EXPECT_EQ(Everybody(), everybody);
    AppStatic->enterScene("worldmap.mapscene");
    ASSERT_TRUE(IsAt("worldmap.mapscene"));
    Step(4);
    Visit(outpost, "worldmap.ui.hintoutpost");
    Win();
    EXPECT_TRUE(RunUntil([] { return Buildings().IsBuildingOpened(outpost); }));
}
