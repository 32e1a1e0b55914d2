// Requests for construction work in the home city.
#pragma once
#include <cstdint>

#include "base/kept.h"

// Start a building's next upgrade, or finish the running one at once. `slot` is the number of the building
// queue; with 0 the server chooses one. `done` runs when the server has agreed and the building's record has
// changed.
void StartBuilding(int64_t building, int64_t slot = 0, Kept<void()> done = nullptr);
void FinishBuilding(int64_t building, int64_t slot = 0, Kept<void()> done = nullptr);
