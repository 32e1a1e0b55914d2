// Countries of a season, and what follows for them when a city changes hands.
#pragma once
#include "devserver/features/warseason.h"

namespace dev {

World CountryOf(World& season, int64_t country);  // as its lords see it, without what is each one's own
std::vector<Lord*> LordsOf(World& season, int64_t country);
int64_t Devotion(const Row& joiner);  // in the season, with today's

void Abandon(World& season, Row& city);    // nobody's from now on; who stands there goes home

}  // namespace dev
