// Cities that alliances can own. Each belongs to the war city with the same id. When a country takes the war
// city, the alliance of the lord who did most in the battle can take the alliance city.
#pragma once
#include "devserver/features/warseason.h"
#include "record/names/warmap.h"

namespace dev {

// Call this when the city has fallen. `best` is the lord who did most in the battle, or null. The city goes
// to that lord's alliance if it had declared war on the city; otherwise no alliance owns it. Another
// alliance's declaration ends if its own country has taken the city.
void HandOverToAlliance(RealmView& season, const record::warcity& city, const Lord* best);
void RenewAllianceCities(RealmView& season);  // runs at midnight
// Call it when a lord leaves the alliance; `isLast`: the alliance gives up its cities.
void LeaveCities(Lord& lord, int64_t guild, bool isLast);

}  // namespace dev
