// Marching armies. They move at the times in their rows, no matter who is logged in.
#pragma once
#include "devserver/economy.h"

namespace dev {

// The team's army, which exists as long as its lord is in the war. `tag` is "wararmy", or "warguidearmy" in the tutorial.
Row& ArmyOf(Lord& lord, int64_t team, const char* tag = "wararmy");
void EndArmy(Lord& lord, Row& army);  // when the team is dissolved or the lord leaves the war
void SendHome(Lord& lord, Row& army);  // at once and without losses
void MarchHome(Lord& lord, Row& army);  // by road if one is open, otherwise at once
void CountTeams(World& world, int64_t city);  // updates the number of players' teams in the city

}  // namespace dev
