// A player on the world map, who moves by taps and fights with the proposed team.
#pragma once
#include "app/controls/scenestack.h"
#include "app/controls/touchlock.h"
#include "app/models/combat/combatmanager.h"
#include "app/views/worldmap/groundlayer.h"
#include "app/views/worldmap/mapscene.h"
#include "app/views/worldmap/obstacle/building.h"
#include "support/firstland.h"

struct Traveller : FirstLand {
    MapScene& Map() { return dynamic_cast<MapScene&>(Find("worldmap.mapscene")); }
    bool IsOnMap() { return Shows("worldmap.mapscene") && !scenestack.IsChanging(); }
    // Moves the camera to the building and taps it.
    void SetOut(int64_t id) {
        ASSERT_TRUE(RunUntil([] { return !IsTouchLocked(); }))
            << "the map must take touches after it has opened";
        Map().Camera().SetCameraViewPort({Map().m_tMapConfig->Building(id)->position, MapScene::usualScale});
        ASSERT_TRUE(RunUntil([&] {
            const Building* building = Map().m_groundLayer->FindBuilding(id);
            return building && building->IsReady();
        }));
        const engine::Rect box = Map().m_groundLayer->FindBuilding(id)->HintBox();
        TapAt(Map().m_groundLayer->ToWorld({box.x + box.width / 2, box.y + box.height / 2}));
    }
    // Walks to the building, and waits until its hint opens.
    void Visit(int64_t id, const std::string& hint) {
        SetOut(id);
        ASSERT_TRUE(RunUntil([&] { return Shows(hint); }, 60)) << hint;
        Step(1);
        ASSERT_TRUE(RunUntil([] { return !IsTouchLocked(); }))
            << "the camera returns from what was found on the way";
        Step(0.5);
    }
    void Win() {
        Fight();
        ASSERT_TRUE(RunUntil([&] { return Shows("labelExp"); }));
        TakeScreenshot("journey_won");
        Tap("btnClose");
        ASSERT_TRUE(RunUntil([&] { return IsOnMap(); }));
    }
    void Lose() {
        Fight();
        if (Shows("btnClose")) Tap("btnClose");
        ASSERT_TRUE(RunUntil([&] { return IsOnMap(); }));
    }

    // Fights until the list of losses is shown.
    void FinishFight() {
        Tap("btnCombat");
        ASSERT_TRUE(RunUntil([&] { return Shows("btnChangeHero"); }));
        ChooseAndFight();
    }
    void ChooseAndFight() {
        BeginFight();
        EndFight();
    }
    void BeginFight() {
        Step(0.5);
        Tap("btnCombat");
        Step(0.5);
        if (Shows("base.view.uialert")) Tap("btSure");  // confirms a warning about strong enemies
        ASSERT_TRUE(RunUntil([&] { return Shows("btnStart") && !scenestack.IsChanging(); }));
        ASSERT_TRUE(RunUntil(
            [] { return Combats().field->GetTeam(false)->m_tSoldiers[0]->m_sprSoldier != nullptr; }));
        Tap("btnSpeed");
        Tap("btnStart");
    }
    void EndFight() {
        for (int i = 0; i < 120 && !(Shows("btnSwitch") && Shows("btnClose")); ++i) Step(1);
    }

  private:
    void Fight() {
        FinishFight();
        Tap("btnClose");
        Step(0.5);
    }
};
