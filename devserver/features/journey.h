// What a lord finds in the lands.
#pragma once
#include "devserver/server.h"

namespace dev {

void MakeKnown(Lord& lord, int64_t place);  // 0: nothing
// After a victory the next place shows when he is back on the map.
void LeadOn(Lord& lord, int64_t taken, bool afterFight);

void StoryTold(Lord& lord, int64_t story);  // whoever told it in his hut has no more to say
void EndTale(Lord& lord, int64_t place);       // nobody waits there to tell one

bool OpenLand(Lord& lord, int64_t land);  // as a first visit does; false when there is none

// For accounts that haven't fought for them: the lands as far as their guards are no match for a lord of that level.
void Conquer(Lord& lord, int64_t level);

}  // namespace dev
