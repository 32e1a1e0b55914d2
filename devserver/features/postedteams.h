// Teams that fight where their lords left them: copies of the teams at that time, without the soldiers who have fallen since. Other players only get
// to know their soldiers and skills.
#pragma once
#include "devserver/lord.h"
#include "rules/army/battlefields.h"

namespace dev {

// A copy is a "dsArmyteam" or "warcastellanteam". Its soldiers are in separate rows.
std::string Description(Lord& owner, const Row& team);  // the complete team, to be stored in the copy
void TellSkills(World& host, const Row& copy);
void RemoveCopy(World& world, Row& copy);

TeamInfoList PostedArmy(int64_t army);  // `army` is the id of a "dsArmy"
TeamInfoList PostedCastellans(int64_t city);

}  // namespace dev
