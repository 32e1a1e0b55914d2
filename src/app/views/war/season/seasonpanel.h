// The season's panel. Pages can close it when they lead the player elsewhere.
#pragma once
#include "script/value.h"

// Moves the war map's camera to the city and closes the panel. `close` is for a panel that a data script has
// created and closes itself. Does nothing outside of the war map.
void ShowOnWarMap(int64_t cityId, const script::Function& close = {});
