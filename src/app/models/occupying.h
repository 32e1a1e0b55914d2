// Discovering and occupying buildings on the world maps.
#pragma once
#include <cstdint>
#include <functional>
#include <set>

void DiscoverBuilding(int64_t id, std::function<void()> done = nullptr);
// Result of OccupyBuilding. `Asked`: the request was sent, and `done` runs after the server's reply, whatever
// it is. `Full`: the player already has as many fields as allowed, and a view shows them.
enum class Occupying { No, Full, Asked };
Occupying OccupyBuilding(int64_t id, std::function<void()> done = nullptr);

void OreCollect(int64_t building);  // collects the ore of a mine
void RefreshSoldier();  // requests new soldiers in the first camp where they are due

inline std::set<int64_t> shownFields;  // fields that the list of fields has already shown
