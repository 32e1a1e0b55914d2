// Who guards the places of the lands. Below 0 a place is a kind of monsters who guard something else; it may be one of the lessons' cities.
#pragma once
#include <cstdint>

int64_t GuardsOnWay(
    int64_t place);  // of the first gate that bars the way to a place of the lands, or its own
// The power of the player's best teams, filled up with the soldiers who wait at home, beside that of the guards: what a fight's forecast
// goes by. Infinite where nobody stands guard.
double OddsAgainstGuards(int64_t place);
// Of those on a land whom the player can get to, the weakest who leave such a currency; 0: there are none, or all his teams are busy.
int64_t GuardsWith(int64_t land, int64_t currency);
size_t TeamsOfGuards(int64_t place);  // as many of his own meet them
// What a fight's forecast would tell him, once his teams are filled up. Place 0 is neither.
bool IsHardToTake(int64_t place);
bool IsEasyToTake(int64_t place);
bool IsHopeless(int64_t place);
// Before anything else: some are missing, and the others, or a single kind of them, can't win there. 0: no team is half full, and none wins anywhere.
bool NeedsSoldiersFor(int64_t place);
