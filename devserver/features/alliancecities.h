// Cities that alliances fight for. Each stands on the war city of the same id: who does most to take that one takes both.
#pragma once
#include "devserver/features/warseason.h"

namespace dev {

// The city has fallen, and `best`, if any, did most in its battle. Without a declaration of his alliance it is nobody's then.
// Another alliance's declaration ends when its own country has taken the city.
void AllianceTook(World& season, const Row& city, const Lord* best);
void RenewAllianceCities(World& season);  // at midnight
void LeaveCities(Lord& lord, int64_t guild, bool isLast);  // he leaves his alliance; the last one gives them up

}  // namespace dev
