// Guards of places on the world maps. `place` is the id of a building or of a tutorial city. A negative value
// is the negated id of monsters that guard something else.
#pragma once
#include <cstdint>

#include "config/names/lands.h"
#include "script/value.h"

// The first closed gate on the way to a place, or the place itself.
int64_t FirstPlaceToTake(int64_t place);
// Ratio of the fight power of the player's best teams, filled up from the reserve, to that of the guards. It
// is the input of ForecastFight(). Infinite if there are no guards.
double PowerRatioToGuards(int64_t place);
// The reachable place on a land with the weakest guards that drop this currency. 0 if there are none that the
// idle teams can fight.
int64_t WeakestPlaceWithDrop(int64_t land, int64_t currency);
// Seconds for which the monsters of a lair stay away after a victory. `victories` is the number on that day.
int64_t MonsterRest(const config::landplace& lair, int64_t victories);
size_t GuardTeamCount(int64_t place);  // number of guarding teams; the player fights with as many
// Results of ForecastFight() with filled-up teams. Place 0 counts as easy.
bool IsHardToTake(int64_t place);
bool IsEasyToTake(int64_t place);
bool IsHopeless(int64_t place);
// True if the player should get more soldiers before doing anything else. This is the case if all teams are
// empty, or if soldiers are missing and one of these conditions is met:
// - The fight is hopeless.
// - The fight isn't easy, and the player has only one useful soldier type.
// - `place` is 0, and no team is half full.
bool NeedsSoldiersFor(int64_t place);
