// The home city as other screens see it.
#pragma once
#include <cstdint>
#include <functional>

// Shows the building in the city, entering that first when another scene runs, and opens its dialog.
void GoToCityBuilding(int64_t building);
