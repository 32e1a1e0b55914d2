// A lord's teams between their fights: what they do, whom they lose, how they die, live again and rest.
#pragma once
#include "battle/team.h"
#include "devserver/economy.h"
#include "rules/army/teammgr.h"

namespace dev {

void SetDoing(Row& team, int64_t doing);  // TEAM_STATUS_IDLE, _RAID or _PATHBREAK; where its army stands doesn't change
void FollowArmy(Lord& lord, const Row& army);  // after each change of a "wararmy": the team's status says the same
void FreeTeams(Lord& lord);  // of wars that are over; who raids or clears a road goes on

// What the team lost in a fight, without those whom `rate` thousandths save. Who is saved stays in it.
DropList TakeLosses(Lord& lord, const battle::CombatTeam& team, double rate);
void Die(Lord& lord, Row& army);  // a beaten team of the war; it lies in the capital until it lives again
void Revive(Lord& lord, Row& army);

void Tire(Lord& lord, Row& team, int64_t points);  // of fatigue, twice as many at night
void NeedRested(const Row& team);                  // refuses a team that can't act in the war any more

int64_t StarOf(Lord& lord, int64_t soldier);  // of a type; 0: he hasn't it

// A copy of the owner's team as it is now, in an army ("dsArmy") that guards a wall, raids or stands as a shadow.
Row& AddCopy(Lord& host, int64_t army, int64_t place, Lord& owner, const Row& team);
void RenewCopy(Lord& host, Row& copy);  // it tells of its team as that is now
void RemoveArmy(World& world, int64_t army);  // "dsArmy" with all its copies

void CountReady(Lord& lord);  // soldiers of the recruiting office, before its level rises

}  // namespace dev
