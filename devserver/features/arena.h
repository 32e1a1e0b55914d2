// The arena's lords: who has which score, whom he meets, and what a week pays.
#pragma once
#include "devserver/economy.h"
#include "rules/army/battlefields.h"

namespace dev {

Row& Contender(Lord& lord);      // his part in the arena
void GiveWeekBuff(Row& own);     // that of the week in which he is
void CountRise(Lord& lord);      // the first rise into a score group in a week is rewarded
void FindOpponent(Lord& lord);   // whom he hasn't met in this run, with a score near his own
void ForgetOpponent(Lord& lord);

}  // namespace dev
