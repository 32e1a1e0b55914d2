// Raids on other lords' castles.
#pragma once
#include "devserver/server.h"
#include "rules/economy/droptypes.h"

namespace dev {

// ---- armies that raid or guard a castle ("dsArmy"); they contain copies of teams, which others may see

std::vector<Row*> TeamCopies(Lord& host, int64_t army);  // the copies of teams in the army, ordered by place
void AddTeam(Lord& host, int64_t army, int64_t place, Lord& owner, Row& team);  // adds a copy of the owner's team, and marks the team as busy
void AddTeam(Lord& host, int64_t army, Lord& owner, Row& team);  // the same, behind all teams that are already in the army
void ReleaseTeam(Lord& host, Row& post);  // removes a team's copy from its army and frees the team
void DisbandArmy(Lord& host, int64_t army);
int64_t CopyArmy(Lord& spy, Lord& host, int64_t army);  // gives the spy a copy of the army in its present state

// ---- castles

constexpr int64_t learningRaids = 3;  // until a lord has led this many raids, only castles that they can beat are offered
Row& RaidStateOf(Lord& lord);  // the lord's "raid": the castle's protection and guards, and daily counts
int64_t WallArmyOf(Lord& lord);  // id of the army that guards the castle
bool IsProtected(Lord& lord);
int64_t CountryOf(Lord& lord);
Row* FindRaidTarget(Lord& lord, int64_t player);  // the "raidtarget" for that player's castle, or null
bool AreFriends(Lord& lord, Lord& other);  // true for lords of the same country or alliance, who can't raid each other
Row& AddRaidTarget(Lord& lord, Lord& castle);  // lets the lord raid the castle until new targets are offered

// ---- allies

void CallAllies(Lord& raider, const Row& target, Lord* castle);  // asks both lords' allies for help; `castle` is null if nobody lives there
void SendAlliesHome(Lord& castle, const Row& raid);  // sends home the allies who came to defend the castle against this raid

// ---- what happens on arrival

void FightRaid(Lord& raider, Row& raid);
double TurretPower(int64_t level);  // the total power of the turret's teams
double CastleDefencePower(Lord& castle);  // roughly the power with which a single team can take the castle
bool WouldWinRaid(Lord& raider, const Row& target, const std::vector<int64_t>& teams);  // simulates the fight, without losses

enum class RaidNotice { Attacked = 2, RaidWon, RaidLost, CastleHeld, CastleLost, Protected };  // rows of "config/floatmsg/"
void ShowNotice(Lord& lord, RaidNotice what, const std::string& name);  // shows a message on whatever screen is open

}  // namespace dev
