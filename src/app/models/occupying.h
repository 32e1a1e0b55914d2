// Discovering and occupying buildings on the world maps.
#pragma once
#include <cstdint>
#include <set>

#include "base/kept.h"
#include "rules/records/perplayer.h"

void DiscoverBuilding(int64_t id, Kept<void()> done = nullptr);
// Result of OccupyBuilding. `Requested`: the request was sent, and `done` runs after the server's reply,
// whatever it is. `Full`: the player already has as many fields as allowed, and a view shows them.
enum class OccupyResult { No, Full, Requested };
OccupyResult OccupyBuilding(int64_t id, Kept<void()> done = nullptr);

void OreCollect(int64_t building);
void RefreshSoldier();  // requests new soldiers in the first camp where they are due

inline const PerPlayer<std::set<int64_t>> shownFields;  // fields that the list of fields has already shown
