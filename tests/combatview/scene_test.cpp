// Battles as players see them: on the development server, by their taps.
#include "app/models/combat/combatmanager.h"
#include "app/models/combatteam/combatteammgr.h"
#include "support/game.h"

using namespace engine;

namespace {

struct Battles : Game {
    static FieldPtr Fight(std::vector<int> attackers, std::vector<int> defenders, int map = 1) {
        const FieldPtr field = Combats().NewField(false);
        const auto army = [&](const std::vector<int>& ids) {
            TeamInfoList teams;
            for (int id : ids) teams.push_back(CombatTeams().GetTeamInfoByTmpl(id));
            return Combats().NewArmy(teams, *field);
        };
        Combats().SetMap(*field, map);
        field->SetAtkArmy(army(attackers));
        field->SetDefArmy(army(defenders));
        field->SetRandomSeed(7);
        return Combats().field = field;
    }
};

}  // namespace

TEST_F(Battles, AReplay) {
    Fight({9005}, {9006}, 3)->isCamera = true;
    Open("combat.combatscene");
    ASSERT_TRUE(Until([&] { return Shows("btnContinue"); }));
    Shot("deploy");
    Tap("btnContinue");
    for (int i = 0; i < 60 && !Shows("btnClose"); ++i) {
        Step(3);
        Shot("fight" + std::to_string(i));
    }
    Shot("result");
    Tap("btnClose");
    Step(1);
    Shot("rewards");
}
