// The arena: scores, opponents and weekly rewards.
#pragma once
#include "devserver/economy.h"
#include "row/names/modes.h"
#include "rules/army/battlefields.h"

namespace dev {

row::lsarenaplayer& ArenaRow(Lord& lord);  // begins the lord's first week if necessary
void GiveWeekBuff(row::lsarenaplayer& own);  // sets the buff of the week that ends at the row's `refreshTime`
void RewardNewScoreGroup(Lord& lord);  // rewards the first rise into each score group in a week
// Picks a lord with a similar score who wasn't an opponent in this run of fights.
void FindOpponent(Lord& lord);
void ForgetOpponent(Lord& lord);

}  // namespace dev
