// A lord's teams outside their fights: status, losses, death, revival and fatigue.
#pragma once
#include "battle/team.h"
#include "devserver/economy.h"
#include "record/names/army.h"
#include "record/names/warmap.h"
#include "row/names/army.h"
#include "rules/army/teammgr.h"

namespace dev {

// TEAM_STATUS_IDLE, _RAID or _PATHBREAK; the flags for the army's location stay.
void SetActivity(record::team& team, int64_t doing);
// Updates the team's status; call it after each change of a "wararmy".
void UpdateTeamStatus(Lord& lord, const record::wararmy& army);
// After a war: resets the status of all teams, except those that raid or clear a road.
void ResetTeamStatuses(Lord& lord);

// Removes the soldiers that the team lost in a fight, and returns them. `rate` thousandths of the losses are
// saved and stay in the team.
DropList TakeLosses(Lord& lord, const battle::CombatTeam& team, double rate);
// The army of a beaten team returns to the capital and must be revived there.
void MarkDead(Lord& lord, record::wararmy& army);
void ReviveArmy(Lord& lord, record::wararmy& army);

// Adds points of fatigue, twice as many at night.
void AddFatigue(Lord& lord, record::team& team, int64_t points);
void RequireRested(const record::team& team);  // throws if the team is too tired to act in the war

// Stars of a soldier type; 0 if the lord doesn't have it.
int64_t StarsOfSoldier(Lord& lord, int64_t soldier);

// Adds a copy of the owner's team, in its present state, to an army ("dsArmy") that guards a wall,
// raids or serves as a shadow.
row::dsArmyteam& AddTeamCopy(Lord& host, int64_t army, int64_t place, Lord& owner, const record::team& team);
void RenewTeamCopy(Lord& host, row::dsArmyteam& copy);  // updates the copy to the team's present state
void RemoveArmy(RealmView& world, int64_t army);  // deletes a "dsArmy" with all its copies

// Updates the soldiers that the recruiting office has ready; call it before its level rises.
void UpdateRecruits(Lord& lord);

}  // namespace dev
