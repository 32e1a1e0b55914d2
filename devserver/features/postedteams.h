// Teams that fight where their lords left them: copies as they were then, without those who fell since. What others are told of them
// is less: soldiers and skills.
#pragma once
#include "devserver/lord.h"
#include "rules/army/battlefields.h"

namespace dev {

// Of a copy, "dsArmyteam" or "warcastellanteam", whose soldiers stand beside it.
std::string Description(Lord& owner, const Row& team);  // whole, for the copy
void TellSkills(World& host, const Row& copy);
void RemoveCopy(World& world, Row& copy);

TeamInfoList PostedArmy(int64_t army);  // a "dsArmy"
TeamInfoList PostedCastellans(int64_t city);

}  // namespace dev
