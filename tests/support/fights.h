// Battles that the player starts and watches to the end.
#pragma once
#include "app/models/combat/combatmanager.h"
#include "support/onlinegame.h"

struct Fights : OnlineGame {
    void FinishFight() {
        Combats().field->SetTimeScale(8);
        ASSERT_TRUE(RunUntil(
            [&] {
                if (Shows("btnStart")) Tap("btnStart");  // starts with the current formation
                Step(0.2);
                return Shows("combat.uicombatresult");
            },
            60));
    }
    // Plays back a fight whose result is already known.
    void WatchFight() {
        Combats().field->SetTimeScale(8);
        ASSERT_TRUE(RunUntil(
            [&] {
                if (Shows("btnContinue")) Tap("btnContinue");
                Step(0.2);
                return Shows("btnClose");
            },
            60));
    }
    void CloseResults(const char* followedBy) {
        Step(1);
        for (int i = 0; i < 10 && !Shows(followedBy); ++i) {
            if (Shows("btnClose")) Tap("btnClose");
            RunUntil([&] { return Shows(followedBy); }, 0.3);
        }
        EXPECT_TRUE(Shows(followedBy));
    }
};
