// Armies on their way. Each road is a time in their rows, whoever is logged in.
#pragma once
#include "devserver/economy.h"

namespace dev {

// `tag`: "wararmy", in the lessons "warguidearmy". Each team has one as long as its lord is in the war.
Row& ArmyOf(Lord& lord, int64_t team, const char* tag = "wararmy");
void EndArmy(Lord& lord, Row& army);              // with its team, or with its lord's war
void SendHome(Lord& lord, Row& army);             // unharmed, at once
void MarchHome(Lord& lord, Row& army);            // by road where one is open
void CountTeams(World& world, int64_t city);      // players' teams that stand there

}  // namespace dev
