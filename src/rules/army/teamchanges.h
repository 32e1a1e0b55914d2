// Which changes of a team are possible now. Functions that return a text give the reason for the player, or
// "" if the change is allowed.
#pragma once
#include "rules/army/formation.h"

std::string WhyNotLead(const RecordPtr& hero, int64_t place);  // `place` may be occupied by another hero
// A free hero who is clearly stronger than the team's leader; null if there is none.
RecordPtr FindBetterLeader(const RecordPtr& team);
std::string WhyNotDissolve(const RecordPtr& team);  // the server checks more conditions
bool CanReceiveSoldiers(const RecordPtr& team);  // true if the team is at home, dead or marching
// What the team page's refill button does.
Formation::Plan PlanRefill(const Formation& formation, const RecordPtr& team);
RecordPtr TeamToFill();  // first team that soldiers of the reserve can join now
bool CanReviveForFree();  // true if the player's level is low enough to revive teams for free
// A team that the player can call back at no cost: a dead team, or one that guards the castle's wall. Null if
// the player still has another team that can fight. If the last guards were too strong, teams that are much
// smaller than one on the wall don't count.
RecordPtr TeamToCallBack();
