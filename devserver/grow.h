// How lords come to their level without a player's days and weeks: those whom the server plays, and accounts for looking around.
#pragma once
#include "devserver/server.h"

namespace dev {

// He becomes what others of that level are, as far as his season lets him: experience, city, heroes, soldiers, teams and purse, by
// the functions of play. Whatever he has stays his, so it may be done again for each higher level.
void Grow(Lord& lord, int64_t level);

// From the first day on: the war's lessons lie behind him, and he fights for that country in a season for lords of his level.
void GoToWar(Lord& lord, int64_t level, int64_t country);

}  // namespace dev
