// Battles at war cities. They go on by the times in their rows: teams meet in the order in which they came, attackers whom nobody
// opposes throw stones at the wall, and the city falls with it.
//
// `world`: the season; for a city of the war's lessons its lord, who alone has that city and its battle.
#pragma once
#include "devserver/features/warseason.h"
#include "rules/army/battlefields.h"

namespace dev {

void JoinBattle(Lord& lord, Row& army);  // it attacks the city in which it stands, or defends it
void Attack(World& season, Row& city, int64_t country, const std::vector<int64_t>& teams);  // of "combatteam", without a lord; 0: nobody's
void CallOff(World& season, Row& city);  // nobody has won; attackers go home

struct BattleStack {
    int64_t type, amount, level = 5, star = 1;
};
struct BattleTeam {
    int64_t cityId = 0, country = 0, player = 0, team = 0;  // nobody's: a row of "combatteam"
    int64_t hero = 111, heroLevel = 5, heroStar = 0;
    bool defends = false;
    std::string name = {};
    std::vector<BattleStack> soldiers = {{1101, 120}, {1102, 120}};  // by their places
};
Row& AddBattleTeam(World& world, const BattleTeam& team);
Row& AddGuards(World& world, const Row& city, int64_t team, bool defends, int64_t country);  // of "combatteam", at the season's level
double PowerAt(World& world, const Row& city, bool defends);  // of all who fight there, or would if it were attacked now, as that of one team
void LineUp(World& world, Row& battle);  // both lines close up; "warcitybattle"
std::vector<Row*> Line(World& world, int64_t cityId, bool defends);

std::vector<int64_t> Garrison(const Row& city);  // of "combatteam": the last of them while it hasn't recovered yet

std::string ConquestNews(int64_t country, int64_t city);  // as its season hears of it

// A fight between two of them.
std::string FightRecord(World& world, Row& attacker, Row& defender);
FieldPtr FightOut(const std::string& record);
void TellFight(Lord& lord, int64_t battle, int64_t cityId, int64_t attacker, int64_t defender, int64_t startTime, const std::string& record);
bool Won(const battle::CombatField& fought);
bool SettleFight(World& world, int64_t battle, Row& attacker, Row& defender, const std::string& record);  // the attacker has won

// Its lord's part in the battle, in devotion. What he wins is his at once.
void EarnDevotion(World& world, int64_t battle, const Row& team, int64_t devotion);
void RankDevotion(World& world, int64_t battle);
void LeaveBattle(World& world, Row& team, bool isBeaten);
std::vector<Lord*> LordsAt(World& world, int64_t cityId);  // who may fight there
std::vector<Lord*> Watchers(World& world, int64_t cityId);

void Unseat(World& season, int64_t cityId);  // its castellan
void EndShadow(Lord& lord, Row& shadow);      // "warcityshadow", with its army
void OpenFief(Lord& lord, int64_t cityId);    // with its buildings
void GiveUpFief(Lord& lord, int64_t cityId);  // paid as far as the rule says; nothing when he has none

}  // namespace dev
