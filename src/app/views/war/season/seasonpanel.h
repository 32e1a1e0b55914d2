// The season's panel. Pages can close it when they lead the player elsewhere.
#pragma once
#include "script/value.h"

// Moves the war map's camera to the city and closes the panel. If a data script has created the panel,
// `close` is the script's function that closes it. Does nothing outside of the war map.
void ShowOnWarMap(int64_t cityId, const script::Function& close = {});
