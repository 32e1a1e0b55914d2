#pragma once
#include <cstdint>

// From the country's panel to a city on the war map.
void LeavePanelForCity(int64_t city);
