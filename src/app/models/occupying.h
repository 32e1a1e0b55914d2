// Discovering and taking buildings of the world maps.
#pragma once
#include <cstdint>
#include <functional>
#include <set>

void DiscoverBuilding(int64_t id, std::function<void()> done = nullptr);
// Asked: `done` follows with the server's answer, whatever it is. Full: the player holds as many fields as he may, and
// sees them.
enum class Occupying { No, Full, Asked };
Occupying OccupyBuilding(int64_t id, std::function<void()> done = nullptr);

void OreCollect(int64_t building);  // of a mine
void RefreshSoldier();  // asks for a new lot in the first camp where one is due

inline std::set<int64_t> shownFields;  // that the list of them has shown
