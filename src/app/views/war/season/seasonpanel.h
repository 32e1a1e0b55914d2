// The season's panel: pages may close it when they lead the player away.
#pragma once
#include <cstdint>

void CloseSeasonPanel();
// The camera of the war map moves there and the panel closes; nothing happens beside the war map.
void ShowOnWarMap(int64_t cityId);
