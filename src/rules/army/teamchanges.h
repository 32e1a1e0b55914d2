// Which changes of a team are possible now. Functions that return a text give the reason for the player, or
// "" if the change is allowed.
#pragma once
#include "rules/army/formation.h"

std::string WhyNotLead(const RecordPtr& hero, int64_t place);  // `place` may be occupied by another hero
// A free hero who is clearly stronger than the team's leader; null if there is none.
RecordPtr BetterLeader(const RecordPtr& team);
std::string WhyNotDissolve(const RecordPtr& team);  // the server checks more conditions
bool TakesSoldiers(const RecordPtr& team);  // true if the team is at home, dead or marching
// What the team page's refill button does.
Formation::Plan PlanRefill(const Formation& formation, const RecordPtr& team);
RecordPtr TeamToFill();  // first team that soldiers of the reserve can join now
bool CanReviveForFree();  // true if the player's level is low enough to revive teams for free
// A team to call back at no cost because no other team can fight, or only much smaller ones: a dead team, or
// one that guards the castle's wall.
RecordPtr TeamToCallBack();
