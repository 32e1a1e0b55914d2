// Targets on the war map for tasks and guides. All functions return 0 if there is none.
#pragma once
#include <cstdint>

#include "rules/war/fiefclaim.h"

// The player's fief to upgrade or to collect from, by the currency that it yields (0: any).
int64_t PlotToUpgrade(int64_t currency);
int64_t PlotToCollect(int64_t currency);

int64_t CityToClaim(FiefClaim::State state = FiefClaim::State::Open);
// The enemy city to attack for another fief: a large one if the player has fiefs in all large cities of the
// country, otherwise the nearest small one, which may cut off a large city.
int64_t EnemyForFiefs();

int64_t FirstRoadIfClosed(int64_t home);
// Whether the strongest rested team can clear the barrier on the capital's first road. AfterMuster: the team
// has to return home or be filled up first.
enum class Clearing { Never, AfterMuster, Now };
Clearing ClearingOfFirstRoad(int64_t home);
