// Takes the whole first land with taps: outpost after outpost, its fields, lairs, tower, school and camp, its
// boxes and chests. Then goes on to the next land.
#include "app/controls/scenestack.h"
#include "app/controls/tableviewutil.h"
#include "app/controls/touchlock.h"
#include "app/models/combat/combatmanager.h"
#include "app/views/worldmap/groundlayer.h"
#include "app/views/worldmap/mapscene.h"
#include "app/views/worldmap/obstacle/building.h"
#include "app/views/worldmap/playernode.h"
#include "config/lands.h"
#include "record/goods.h"
#include "record/world.h"
#include "rules/tables/config.h"
#include "rules/world/buildingmanager.h"
#include "rules/world/treasurebits.h"
#include "support/firstland.h"

namespace {

constexpr int64_t portal = 1040000, tower = 1090001;

struct Conquest : FirstLand {
    MapScene& Map() { return dynamic_cast<MapScene&>(Find("worldmap.mapscene")); }
    bool IsOnMap() { return Shows("worldmap.mapscene") && !scenestack.IsChanging(); }

    // Returns the button that accepts what a popup offers, such as a lesson or a found treasure; else null.
    const char* Offer() {
        using Of = std::pair<const char*, const char*>;
        for (const auto& [view, button] :
             {Of{"base.view.uialert", "btSure"}, Of{"worldmap.ui.uiattrschool", "btLearn"},
              Of{"worldmap.ui.uitreasureconfirm", "btOpen"}, Of{"worldmap.uiexploreconfirm", "btOpen"}})
            if (Shows(view) && Shows(button)) return button;
        return nullptr;
    }
    // Reads stories to the end, and closes what opens by itself, until the map is free.
    void Look() {
        // Waits for 4 s without a popup, since one may open up to 3 s later.
        for (int quiet = 0, i = 0; quiet < 8 && i < 300; ++i) {
            Step(0.5);
            const int before = std::exchange(quiet, 0);
            if (Shows("plot.uiplot"))
                Tap(Shows("btGoto") ? "btGoto" : "plotMask");
            else if (const char* button = Offer())
                Tap(button);
            else if (Shows("btClose") || Shows("btnClose"))  // one of them may be covered by the other
                Tap(Shows("btClose") && (i % 2 || !Shows("btnClose")) ? "btClose" : "btnClose");
            else if (IsOnMap() && !IsTouchLocked())
                quiet = before + 1;
        }
    }

    // Drags without a fling.
    static void Pull(engine::Vec2 from, engine::Vec2 to) {
        auto& touches = engine::TheEngine().touches;
        touches.Began(1, from);
        for (int i = 1; i <= 30; ++i) {
            touches.Moved(1, from + (to - from) * (std::min(10, i) / 10.f));
            Step();
        }
        touches.Ended(1, to);
        Step(0.5);
    }
    // Drags the map until it shows `place`, as far as the map's edges allow.
    void MoveTo(engine::Vec2 place) {
        constexpr engine::Vec2 middle{568, 300};
        for (int i = 0; i < 60; ++i) {
            const CameraViewPort now = Map().Camera().Current();
            const engine::Vec2 off = (Map().Camera().FixPos({place, now.scale}).pos - now.pos) * now.scale;
            if (off.Distance({}) < 120) return;
            const engine::Vec2 way{std::clamp(off.x, -300.f, 300.f), std::clamp(off.y, -180.f, 180.f)};
            Pull(middle, middle - way);
        }
        ADD_FAILURE() << "dragging the map doesn't reach the place";
    }

    // Walks to the building, and waits for its hint.
    bool Visit(int64_t id) {
        const BuildEntry& place = *Map().m_tMapConfig->Building(id);
        MoveTo(place.position);
        RunUntil([&] {
            const Building* building = Map().m_groundLayer->FindBuilding(id);
            return building && building->IsReady();
        });
        const Building* building = Map().m_groundLayer->FindBuilding(id);
        if (!building) return false;
        const engine::Rect box = building->HintBox();
        TapAt(Map().m_groundLayer->ToWorld({box.x + box.width / 2, box.y + box.height / 2}));
        const auto asks = [this] {
            return Shows("btnCombat") || Shows("btnActive") || Shows("btnOccupy") || Shows("plot.uiplot");
        };
        for (int i = 0; i < 120 && !asks(); ++i) Step(0.5);
        if (Shows("plot.uiplot")) Look();  // a story that leads to the hint
        return RunUntil(asks, 5) && RunUntil([] { return !IsTouchLocked(); });
    }

    void Fight() {
        ASSERT_TRUE(RunUntil([&] { return Shows("btnChangeHero") || Shows("btnFight"); }))
            << "the page before a fight must open";
        Step(0.5);
        Tap("btnCombat");
        ASSERT_TRUE(RunUntil([&] { return Shows("btnStart") && !scenestack.IsChanging(); }));
        Tap("btnSpeed");
        Tap("btnSpeed");
        Tap("btnStart");
        for (int i = 0; i < 200 && !(Shows("btnSwitch") && Shows("btnClose")); ++i) Step(1);
        ASSERT_EQ(Combats().field->m_nResult, battle::RESULT::WIN);
        for (int i = 0; i < 20 && !IsOnMap(); ++i) {
            if (Shows("btnClose")) Tap("btnClose");
            Step(1);
        }
        ASSERT_TRUE(IsOnMap());
    }

    void Take(int64_t id) {
        ASSERT_TRUE(Visit(id)) << id;
        const script::Table building = Buildings().GetBuildingTmpl(id);
        Tap(Shows("btnCombat") ? "btnCombat" : Shows("btnActive") ? "btnActive" : "btnOccupy");
        if (building.Int("monsterId") > 0) Fight();
        Look();
    }

    static int64_t Chronicles() {
        const auto books = OneRecord<record::item>({.tmplId = 195});
        return books ? books->stack() : 0;
    }
    // Climbs the tower stage by stage. Each time the next stage must be in sight.
    void Climb(int stages) {
        const int64_t before = Chronicles();
        for (int stage = 1; stage <= stages && !HasFailure(); ++stage) {
            MoveTo(Map().m_tMapConfig->Building(tower)->position);
            const engine::Rect box = Map().m_groundLayer->FindBuilding(tower)->HintBox();
            TapAt(Map().m_groundLayer->ToWorld({box.x + box.width / 2, box.y + box.height / 2}));
            ASSERT_TRUE(RunUntil([&] { return Shows("btnVisit"); }, 60));
            Step(0.5);
            Tap("btnVisit");
            ASSERT_TRUE(RunUntil([&] { return Shows("btBrush"); }));
            Step(0.5);
            const auto list = std::dynamic_pointer_cast<ListView>(Find("lyBrushList").Children().front());
            const engine::NodePtr row = list->ViewAt(stage - 1);
            ASSERT_TRUE(row) << "the list lacks stage " << stage;
            if (stage == stages) TakeScreenshot("tower");
            const engine::Node& button = *std::dynamic_pointer_cast<ViewBase>(row)->BoundNode("btBrush");
            Tap(button);
            Fight();
            Look();
            EXPECT_EQ(OneRecord<record::brush>({.buildId = tower})->passLv(), stage);
        }
        EXPECT_EQ(Chronicles(), before + 1) << "the fifth stage gives a chronicle";
    }

    // Returns the land's boxes that the player hasn't opened yet.
    std::vector<std::pair<int64_t, engine::Vec2>> Boxes() {
        std::vector<std::pair<int64_t, engine::Vec2>> boxes;
        for (const auto& [name, treasure] : Map().m_tMapConfig->treasure) {
            const TreasureBoxId box(std::stoll(name));
            if (!(OneRecord<record::mapOpen>({.mapId = box.MapId()})->Int(box.Field()) & box.Mask()))
                boxes.push_back({std::stoll(name), treasure.position + engine::Vec2{36, 25}});
        }
        return boxes;
    }
    void OpenBox(engine::Vec2 place) {
        MoveTo(place);
        TapAt(Map().m_groundLayer->ToWorld(place));
        for (int i = 0; i < 120 && Map().m_groundLayer->sprPlayer->IsWalking(); ++i) Step(0.5);
        Step(0.5);
        if (Shows("btnChoose")) Tap("btnChoose");
        Look();
    }
    void GoThroughDoors() {
        for (const auto& [name, place] : Map().m_tMapConfig->build) {
            if (Buildings().GetBuildingTmpl(place.id).buildingtype() != "secretdoor") continue;
            const base::Rect box = place.HintBox();
            const engine::Vec2 middle = place.position + engine::Vec2{box.x + box.width / 2, 0};
            MoveTo(middle);
            TapAt(Map().m_groundLayer->ToWorld(middle + engine::Vec2{0, 20}));
            for (int i = 0; i < 120 && !Buildings().IsBuildingOpened(place.id); ++i) Step(0.5);
            EXPECT_TRUE(Buildings().IsBuildingOpened(place.id)) << place.id;
            Look();
        }
    }
    void TakeChests() {
        const int chests = Config("worldmap/explore/1").Length();
        EXPECT_TRUE(Shows("sprDiscovery")) << "the map shows that chests are ready";
        for (int chest = 1; chest <= chests; ++chest) {
            Tap("lyDiscovery");
            Step(0.5);
            const script::Table place =
                Maps().getBoxExplorePos(Config("worldmap/explore/1").Sub(chest).Int("buildId"));
            const engine::Node& map = Find("ndMap");
            TapAt(map.ToWorld(
                {static_cast<float>(place.Number("posx")), static_cast<float>(place.Number("posy"))}));
            Step(0.5);
            Look();
        }
        EXPECT_EQ(OneRecord<record::mapOpen>()->bonus(), (1 << chests) - 1);
        Tap("lyDiscovery");
        Step(1);
        TakeScreenshot("last_chest");
        Tap("ndBoxBonus");
        Step(0.5);
        Look();
        EXPECT_EQ(OneRecord<record::mapOpen>()->bonus(), -1);
        EXPECT_FALSE(Shows("sprDiscovery"));
    }

    // Returns a building that is known but not taken yet.
    int64_t Next() {
        static const std::set<std::string> left{"portal", "simple", "playerfort"};
        for (const auto& place : AllRecords<record::building>()) {
            const int64_t id = place->tmplId();
            const script::Table building = Buildings().GetBuildingTmpl(id);
            const std::string type = building.Text("buildingtype");
            if (place->status() || left.contains(type)) continue;
            if (type == "monster" && OneRecord<record::mapMonster>({.tmplId = id})) continue;
            if (type == "respoint" &&
                Buildings().GetOccupiedResNum() >= Buildings().GetResLvOccypyNum().first)
                continue;
            return id;
        }
        return 0;
    }
};

}  // namespace

TEST_F(Conquest, CompletesTheFirstLand) {
    AppStatic->enterScene("city.uicity");
    ASSERT_TRUE(RunUntil([&] { return Shows("btOutCity") && !scenestack.IsChanging(); }));
    Step(2);
    Tap("btOutCity");
    ASSERT_TRUE(RunUntil([&] { return IsOnMap(); }));
    Look();
    for (int64_t id; (id = Next()) && !HasFailure();) Take(id);
    TakeScreenshot("conquered");
    ASSERT_TRUE(Maps().GetDiscoveryInfo(1)->IsComplete());
    Climb(5);
    GoThroughDoors();
    for (const auto& [id, place] : Boxes()) OpenBox(place);
    for (const auto& [id, place] : Boxes()) ADD_FAILURE() << "nobody has opened box " << id;
    TakeChests();

    const BuildEntry& gate = *Map().m_tMapConfig->Building(portal);
    MoveTo(gate.position);
    TapAt(Map().m_groundLayer->ToWorld(gate.position + engine::Vec2{0, 40}));
    ASSERT_TRUE(RunUntil([&] { return Shows("worldmap.ui.hintportal"); }, 60));
    Step(0.5);
    Tap("btnTransfer");
    EXPECT_TRUE(RunUntil([&] { return IsOnMap() && Map().m_nMapId == 2; }));
}
