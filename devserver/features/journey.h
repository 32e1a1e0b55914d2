// What a lord finds in the lands.
#pragma once
#include "devserver/server.h"

namespace dev {

void MakeKnown(Lord& lord, int64_t place);  // 0: nothing
// After a victory the next place shows when he is back on the map.
void LeadOn(Lord& lord, int64_t taken, bool afterFight);

void StoryTold(Lord& lord, int64_t story);  // whoever told it in his hut has no more to say

}  // namespace dev
