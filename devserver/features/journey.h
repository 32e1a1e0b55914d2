// What a lord discovers on the lands.
#pragma once
#include "devserver/server.h"

namespace dev {

void MakeKnown(Lord& lord, int64_t place);  // does nothing for place 0
// Reveals the next place after one was taken. After a fight, this happens when the player is back on the map.
void LeadOn(Lord& lord, int64_t taken, bool afterFight);

void StoryTold(Lord& lord, int64_t story);  // the hermit who told this story has nothing more to tell
void EndTale(Lord& lord, int64_t place);  // deletes the story that waits there

bool OpenLand(Lord& lord, int64_t land);  // as the first visit does; returns false if there is no such land

// For accounts that skip these fights: takes the lands as far as their guards are no match for a lord of that level.
void Conquer(Lord& lord, int64_t level);

}  // namespace dev
