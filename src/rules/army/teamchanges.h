// What may be changed about a team now. Texts are what the player reads; "" when nothing forbids it.
#pragma once
#include "rules/army/formation.h"

std::string WhyNotLead(const RecordPtr& hero, int64_t place);  // also in place of another hero
RecordPtr BetterLeader(const RecordPtr& team);  // who leads no other one; null: there is none
std::string WhyNotDissolve(const RecordPtr& team);  // a server has more reasons
bool TakesSoldiers(const RecordPtr& team);  // at home, dead or on a march
Formation::Plan PlanRefill(const Formation& formation, const RecordPtr& team);  // as its page's button does
RecordPtr TeamToFill();  // the first that soldiers at home may join now
bool RevivesFree();  // a beginner's dead team does
// At once and for nothing, from the dead or from his wall, while no other one can fight, or only a far smaller one.
RecordPtr TeamToCallBack();
