// How lords come to their level without a player's days and weeks: those whom the server plays, and accounts for looking around.
#pragma once
#include "devserver/server.h"

namespace dev {

// He becomes what others of that level are, as far as his season lets him: experience, city, heroes, soldiers, teams and purse, by
// the functions of play. Whatever he has stays his, so it may be done again for each higher level.
void Grow(Lord& lord, int64_t level);

// The level of the guards before whom a player of that level stands (docs/pace.md).
constexpr int64_t GuardsFor(int64_t level) {
    constexpr int64_t last = 70;
    return std::min(last, std::max(level / 3, 2 * level - 28));
}

// The turret rises while its guards aren't stronger than that, and his hall allows it.
void RaiseTurret(Lord& lord, double power);

// All his soldiers, also those in reserve, are at least of that level and have so many stars, as far as his barracks allow.
void TrainAll(Lord& lord, int64_t level, int64_t star);

// Beyond it no barracks train anybody, and soldiers have no values.
int64_t HighestSoldierLevel();

// All places of the team are taken, by soldiers of at least that level, as far as there is one, and number.
void Muster(Lord& lord, const Row& team, int64_t level, int64_t amount);

// From the first day on: the war's lessons lie behind him, and he fights for that country in a season for lords of his level.
void GoToWar(Lord& lord, int64_t level, int64_t country);

}  // namespace dev
