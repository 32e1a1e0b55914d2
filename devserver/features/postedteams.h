// Copies of teams, which fight where their lords have posted them. A copy has the state that the team had
// then, without the soldiers who have fallen since. Other players are only sent its soldiers and skills.
#pragma once
#include "devserver/lord.h"
#include "record/names/army.h"
#include "rules/army/battlefields.h"

namespace dev {

// A copy is a "dsArmyteam" or "warcastellanteam". Its soldiers are in separate rows.
// Returns the complete team, to be stored in the copy.
std::string SerializeTeam(Lord& owner, const record::team& team);
void SendSkills(RealmView& host, const Row& copy);
void RemoveTeamCopy(RealmView& world, Row& copy);

TeamInfoList TeamsOfPostedArmy(int64_t army);  // `army` is the id of a "dsArmy"
TeamInfoList CastellanTeams(int64_t city);

}  // namespace dev
