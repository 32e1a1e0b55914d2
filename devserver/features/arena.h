// The arena: scores, opponents and weekly rewards.
#pragma once
#include "devserver/economy.h"
#include "rules/army/battlefields.h"

namespace dev {

Row& Contender(Lord& lord);  // the lord's "lsarenaplayer"
void GiveWeekBuff(Row& own);  // sets the buff of the arena week in which `own` is
void CountRise(Lord& lord);  // rewards the first rise into each score group in a week
void FindOpponent(Lord& lord);  // a lord with a similar score who wasn't met in this run
void ForgetOpponent(Lord& lord);

}  // namespace dev
