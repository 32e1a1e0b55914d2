// What on the war map brings the lord further: tasks lead there, and guides point at it. 0 where there is nothing.
#pragma once
#include <cstdint>

#include "rules/war/fiefclaim.h"

// Of his fiefs, by the currency that they yield; 0 for any.
int64_t PlotToRaise(int64_t currency);
int64_t PlotToReap(int64_t currency);

int64_t CityToClaim(FiefClaim::State state = FiefClaim::State::Open);
// Whoever has a fief in all large cities of his country needs another of these. Where enemies cut one off he fights for the way.
int64_t EnemyForFiefs();

int64_t FirstRoadIfClosed(int64_t home);
// The strongest rested team clears it; it is called home, and filled up, before.
enum class Clearing { Never, AfterMuster, Now };
Clearing ClearingOfFirstRoad(int64_t home);
