// Raids on other lords' castles.
#pragma once
#include "devserver/server.h"
#include "record/names/army.h"
#include "record/names/city.h"
#include "row/names/army.h"
#include "row/names/city.h"
#include "rules/economy/droptypes.h"

namespace dev {

// ---- armies that raid or guard a castle ("dsArmy"); they contain copies of teams, which others may see

// The copies of teams in the army, ordered by place.
std::vector<row::dsArmyteam*> TeamCopies(Lord& host, int64_t army);
// Adds a copy of the owner's team, and marks the team as busy.
void AddTeam(Lord& host, int64_t army, int64_t place, Lord& owner, record::team& team);
// The same, behind all teams that are already in the army.
void AddTeam(Lord& host, int64_t army, Lord& owner, record::team& team);
// Removes a team's copy from its army and frees the team.
void ReleaseTeam(Lord& host, row::dsArmyteam& post);
void DisbandArmy(Lord& host, int64_t army);
// Gives the spy a copy of the army in its present state.
int64_t CopyArmy(Lord& spy, Lord& host, int64_t army);

// ---- castles

// Until a lord has led this many raids, only castles that they can beat are offered.
constexpr int64_t learningRaids = 3;
// The lord's "raid": the castle's protection and guards, and daily counts.
row::raid& RaidStateOf(Lord& lord);
int64_t WallArmyOf(Lord& lord);  // id of the army that guards the castle
bool IsProtected(Lord& lord);
int64_t CountryOf(Lord& lord);
// The "raidtarget" for that player's castle, or null.
record::raidtarget* FindRaidTarget(Lord& lord, int64_t player);
// True for lords of the same country or alliance, who can't raid each other.
bool AreFriends(Lord& lord, Lord& other);
// Lets the lord raid the castle until new targets are offered.
record::raidtarget& AddRaidTarget(Lord& lord, Lord& castle);

// ---- allies

// Asks both lords' allies for help; `castle` is null if nobody lives there.
void CallAllies(Lord& raider, const record::raidtarget& target, Lord* castle);
// Sends home the allies who came to defend the castle against this raid.
void SendAlliesHome(Lord& castle, const record::raidarmy& raid);

// ---- what happens on arrival

void FightRaid(Lord& raider, record::raidarmy& raid);
double TurretPower(int64_t level);  // the total power of the turret's teams
double CastleDefencePower(Lord& castle);  // roughly the power with which a single team can take the castle
// Simulates the fight, without losses.
bool WouldWinRaid(Lord& raider, const record::raidtarget& target, const std::vector<int64_t>& teams);

// Rows of "config/floatmsg/".
enum class RaidNotice { Attacked = 2, RaidWon, RaidLost, CastleHeld, CastleLost, Protected };
// Shows a message on whatever screen is open.
void ShowNotice(Lord& lord, RaidNotice what, const std::string& name);

}  // namespace dev
