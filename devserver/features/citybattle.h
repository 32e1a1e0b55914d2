// Battles at war cities. They advance at the times in their rows. Teams fight in the order in which they
// arrived. Attackers without an opponent throw stones at the wall, and the city falls with the wall.
//
// The parameter `world` is the season. For a city of the war's tutorial it is the lord, since only that lord
// has the city and its battle.
#pragma once
#include "devserver/features/warseason.h"
#include "record/names/warmap.h"
#include "row/names/battles.h"
#include "rules/army/battlefields.h"

namespace dev {

void JoinBattle(Lord& lord, record::wararmy& army);  // attacks or defends the city in which the army stands
// Starts an attack by teams without a lord. `teams` are ids of "combatteam"; country 0 stands for monsters.
void Attack(RealmView& season, record::warcity& city, int64_t country, const std::vector<int64_t>& teams);
// Ends the battle without a winner; attackers go home.
void CancelBattle(RealmView& season, record::warcity& city);

struct BattleStack {
    int64_t type, amount, level = 5, star = 1;
};
struct BattleTeam {
    // Without a player, `team` is a row of "combatteam".
    int64_t cityId = 0, country = 0, player = 0, team = 0;
    int64_t hero = 111, heroLevel = 5, heroStar = 0;
    bool defends = false;
    std::string name = {};
    std::vector<BattleStack> soldiers = {{1101, 120}, {1102, 120}};  // in the order of their places
};
row::warbattleteam& AddBattleTeam(RealmView& world, const BattleTeam& team);
// Adds a team of "combatteam", at the season's level.
row::warbattleteam& AddGuards(RealmView& world, const record::warcity& city, int64_t team, bool defends,
                              int64_t country);
// Returns the joint power of the teams on one side, as that of a single team. If there is no battle, these
// are the teams that would defend the city.
double PowerOfSide(RealmView& world, const record::warcity& city, bool defends);
// Moves teams up to close the gaps in both lines.
void UpdateQueues(RealmView& world, row::warcitybattle& battle);
std::vector<row::warbattleteam*> TeamsInLine(RealmView& world, int64_t cityId, bool defends);

// Ids of "combatteam"; only the last ones while the garrison recovers.
std::vector<int64_t> Garrison(const record::warcity& city);

std::string ConquestNews(int64_t country, int64_t city);  // the announcement to the season

// A fight between two teams is stored as a record, from which the server and the
// clients can simulate it again.
std::string MakeFightRecord(RealmView& world, row::warbattleteam& attacker, row::warbattleteam& defender);
FieldPtr SimulateRecordedFight(const std::string& record);
void SendFight(Lord& lord, int64_t battle, int64_t cityId, int64_t attacker, int64_t defender,
               int64_t startTime, const std::string& record);
bool HasAttackerWon(const battle::CombatField& fought);
// Returns true if the attacker has won.
bool SettleFight(RealmView& world, int64_t battle, row::warbattleteam& attacker, row::warbattleteam& defender,
                 const std::string& record);

// Gives devotion to the team's lord at once, and counts it as their part in the battle.
void EarnBattleDevotion(RealmView& world, int64_t battle, const row::warbattleteam& team, int64_t devotion);
void RankDevotion(RealmView& world, int64_t battle);
void LeaveBattle(RealmView& world, row::warbattleteam& team, bool isBeaten);
std::vector<Lord*> LordsWhoSeeCity(RealmView& world,
                                   // The season's lords; at a city of the tutorial, only the
                                   // lord to whom it belongs.
                                   int64_t cityId);
std::vector<Lord*> LordsWatchingBattle(RealmView& world, int64_t cityId);

void UnseatCastellan(RealmView& season, int64_t cityId);  // removes the city's castellan
void DeleteShadow(Lord& lord, record::warcityshadow& shadow);  // also deletes its army
void GiveFief(Lord& lord, int64_t cityId);  // gives the lord a fief in the city, with its buildings
// Refunds part of the silver spent there; does nothing without a fief.
void GiveUpFief(Lord& lord, int64_t cityId);

}  // namespace dev
