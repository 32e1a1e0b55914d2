// What many requests do: take a price, hand out rewards, ask for a building's level. Rules come from the
// game's tables, never from the models' view of the player, which is the client's.
#pragma once
#include "devserver/server.h"
#include "rules/economy/cost.h"
#include "rules/economy/droptypes.h"

namespace dev {

void Pay(Lord& lord, const CostList& costs,
         int64_t times = 1);  // throws when one can't be paid; then none is
void PayGold(Lord& lord, int64_t amount);
// Currencies, items, equipment, heroes and souls. With `show`, as the "tempdrop" rows that reward screens
// read.
void Give(Lord& lord, const DropList& drops, bool show = false);
void GainPlayerExp(World& world, int64_t exp);  // and the levels that it brings
void GainHeroExp(Lord& lord, Row& hero, int64_t exp);  // never above the lord's level

Row& OneOrNew(World& world, const std::string& tag, const Fields& fields = {});  // a new one holds the fields

int64_t BuildingLevel(World& world, int64_t tmplId);
int64_t LevelOfFunc(World& world, int func);
bool HasMonthlyCard(Lord& lord);

void Need(bool holds, const char* refusal);  // throws the refusal, a text for the player

}  // namespace dev
