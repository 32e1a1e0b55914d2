// Raises lords to a level without days or weeks of play: lords played by the server, and demo accounts.
#pragma once
#include "devserver/server.h"
#include "record/names/army.h"

namespace dev {

// Gives the lord what others of that level have: experience, city, heroes, soldiers, teams and currencies.
// Uses the functions of normal play and respects the season's highest level. Never takes anything away, so it
// can be called again for each higher level.
void RaiseToLevel(Lord& lord, int64_t level);

// Returns the level of the guards that a player of that level has reached on the lands (docs/pace.md).
constexpr int64_t GuardsFor(int64_t level) {
    constexpr int64_t last = 70;
    return std::min(last, std::max(level / 3, 2 * level - 28));
}

// Raises the turret as far as the hall allows, while the power of its guards is at most `power`.
void RaiseTurret(Lord& lord, double power);

// Raises all soldiers, including those in reserve, to at least that level and that many stars, as
// far as the barracks allow.
void TrainAll(Lord& lord, int64_t level, int64_t star);

// The highest level that any barracks can train. Soldiers above it have no attribute values.
int64_t HighestSoldierLevel();

// Fills each place of the team with at least `amount` soldiers of at least that level, limited
// to HighestSoldierLevel().
void RaiseStacks(Lord& lord, const record::team& team, int64_t level, int64_t amount);

// Skips the war's tutorial and lets the lord fight for that country, in a season for lords of that level.
void GoToWar(Lord& lord, int64_t level, int64_t country);

}  // namespace dev
