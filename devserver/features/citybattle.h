// Battles at war cities. They run by themselves: teams meet in the order in which they came, attackers that
// nobody opposes throw stones at the wall, and the city falls with it.
#pragma once
#include "devserver/server.h"

namespace dev {

void JoinBattle(Lord& lord, Row& army);     // it attacks the city in which it stands, or defends it
void ResendBattle(Lord& lord, int64_t cityId);  // to a client that begins to watch
// A battle team with the soldiers {type, amount}, in the order of their places.
struct BattleTeam {
    int64_t cityId = 0, country = 0, player = 0, team = 0, hero = 111, heroLevel = 5;
    bool defends = false;
    std::string name = {};
    std::vector<std::pair<int64_t, int64_t>> soldiers = {{1101, 120}, {1102, 120}};
};
Row& AddBattleTeam(World& world, const BattleTeam& team);
void LineUp(World& world, Row& battle);  // both lines close up; "warcitybattle"
// The server's record of the fight between two of them.
std::string FightRecord(World& world, Row& attacker, Row& defender);
struct Outcome {
    bool won;
    double seconds;
};
Outcome Decide(const std::string& record);  // fights it out
void PushFight(Lord& lord, int64_t battle, int64_t cityId, Row& attacker, Row& defender,
               const std::string& record);

}  // namespace dev
