// Countries of a season, and what follows when a city changes hands.
#pragma once
#include "devserver/features/warseason.h"

namespace dev {

World CountryOf(World& season, int64_t country);  // what all lords of the country see, without their own rows
std::vector<Lord*> LordsOf(World& season, int64_t country);
int64_t Devotion(const Row& joiner);  // in this season, including today's

void Abandon(World& season, Row& city);  // the city becomes unowned, and armies there go home

}  // namespace dev
