// What a lord discovers on the lands.
#pragma once
#include "devserver/server.h"

namespace dev {

void RevealPlace(Lord& lord, int64_t place);  // does nothing for place 0
// Reveals the next place after the lord has taken one. After a fight, this happens when the
// player is back on the map.
void RevealNextPlace(Lord& lord, int64_t taken, bool afterFight);

void MarkStoryTold(Lord& lord, int64_t story);  // the hermit who told this story has nothing more to tell
void DeleteStory(Lord& lord, int64_t place);

// Opens the land as the first visit does; returns false if there is no such land.
bool OpenLand(Lord& lord, int64_t land);

// Takes all places on the lands whose guards are no match for a lord of that level, for
// accounts that skip these fights.
void ConquerEasyPlaces(Lord& lord, int64_t level);

}  // namespace dev
