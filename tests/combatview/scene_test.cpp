#include "battles.h"

using namespace engine;

TEST_F(Battles, APicturedFight) {
    Prepare({Team(514, light, 30, 4, {1101, 1102, 1203, 1301, 1103})}, {Team(421, dark, 30, 5, {1401, 1402, 1503, 1201, 1303})}, 3)->isCamera = true;
    Open("combat.combatscene");
    ASSERT_TRUE(Until([&] { return Shows("btnContinue"); }));
    Tap("btnContinue");
    for (int i = 0; i < 60 && !Shows("btnClose"); ++i) {
        Step(i < 8 ? 0.4 : 1.1);
        Shot("fight" + std::to_string(i));
    }
}
