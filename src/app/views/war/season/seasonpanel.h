// The season's panel: pages may close it when they lead the player away.
#pragma once
#include "script/value.h"

// The camera of the war map moves there and the panel closes, which a text may have made and closes itself; nothing happens
// beside the war map.
void ShowOnWarMap(int64_t cityId, const script::Function& close = {});
