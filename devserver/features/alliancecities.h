// Cities that alliances fight for. Each stands on the war city of the same id: who does most to take that one takes both.
#pragma once
#include "devserver/features/warseason.h"

namespace dev {

void AllianceTook(World& season, const Row& city, const Lord& best);  // he did most in its battle
void LeaveCities(Lord& lord, int64_t guild, bool isLast);             // he leaves his alliance; the last one gives them up

}  // namespace dev
