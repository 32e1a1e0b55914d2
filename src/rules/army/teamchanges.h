// What may be changed about a team now. Texts are what the player reads; "" when nothing forbids it.
#pragma once
#include "rules/records/records.h"

std::string WhyNotLead(const RecordPtr& hero, int64_t place);  // also in place of another hero
RecordPtr BetterLeader(const RecordPtr& team);  // who leads no other one; null: there is none
std::string WhyNotDissolve(const RecordPtr& team);
bool TakesSoldiers(const RecordPtr& team);  // at home, dead or on a march
RecordPtr TeamToFill();  // the first that soldiers at home may join now
bool RevivesFree();                         // a beginner's dead team does
RecordPtr TeamToRevive();                   // at once and for nothing, while no other one lives
