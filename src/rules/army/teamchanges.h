// Which changes of a team are possible now. Functions that return a text give the reason for the player, or
// "" if the change is allowed.
#pragma once
#include "record/names/army.h"
#include "rules/army/formation.h"

// `place` may be occupied by another hero.
std::string WhyNotLead(const PtrTo<record::hero>& hero, int64_t place);
// A free hero who is clearly stronger than the team's leader; null if there is none.
PtrTo<record::hero> FindBetterLeader(const PtrTo<record::team>& team);
std::string WhyNotDissolve(const PtrTo<record::team>& team);  // the server checks more conditions
bool CanReceiveSoldiers(const PtrTo<record::team>& team);  // true if the team is at home, dead or marching
// What the team page's refill button does.
Formation::Plan PlanRefill(const Formation& formation, const PtrTo<record::team>& team);
PtrTo<record::team> TeamToFill();  // first team that soldiers of the reserve can join now
bool CanReviveForFree();  // true if the player's level is low enough to revive teams for free
// A team that the player can call back at no cost: a dead team, or one that guards the castle's wall. Null if
// the player still has another team that can fight. If the last guards were too strong, teams that are much
// smaller than one on the wall don't count.
PtrTo<record::team> TeamToCallBack();
