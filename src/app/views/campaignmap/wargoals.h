// Targets on the war map for tasks and guides. All functions return 0 if there is none.
#pragma once
#include <cstdint>

#include "rules/war/fiefclaim.h"

// The player's fief to upgrade or to collect from, by the currency that it yields (0: any).
int64_t PlotToUpgrade(int64_t currency);
int64_t PlotToCollect(int64_t currency);

int64_t FindCityToClaim(FiefClaim::State state = FiefClaim::State::Open);
// The enemy city to attack so that the player can get another fief. Fiefs are in large cities. If the player
// has one in each large city of the country, this is another large city. Otherwise it is the nearest small
// city, because it may block the way to a large city of the country.
int64_t EnemyCityForFief();

int64_t FirstRoadIfClosed(int64_t home);
// Whether the strongest rested team can clear the barrier on the capital's first road. `WhenTeamReady` means
// that the team has to return home or be filled up first.
enum class Clearing { Never, WhenTeamReady, Now };
Clearing ClearingOfFirstRoad(int64_t home);
