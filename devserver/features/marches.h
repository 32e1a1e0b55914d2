// Marching armies. They move at the times in their rows, no matter who is logged in.
#pragma once
#include "devserver/economy.h"
#include "record/names/warmap.h"

namespace dev {

// The team's army, which exists as long as its lord is in the war. `tag` is "wararmy", or
// "warguidearmy" in the tutorial.
record::wararmy& ArmyOf(Lord& lord, int64_t team, const char* tag = "wararmy");
// Deletes the army of a team that is dissolved, or whose lord leaves the war.
void DeleteArmy(Lord& lord, record::wararmy& army);
void SendHome(Lord& lord, record::wararmy& army);  // moves the army to the capital at once and without losses
// Lets the army march home if a road is open; otherwise moves it there at once.
void MarchHome(Lord& lord, record::wararmy& army);
void UpdateTeamCount(RealmView& world, int64_t city);  // updates the number of players' teams in the city

}  // namespace dev
