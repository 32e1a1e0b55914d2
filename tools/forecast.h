// How many fights with the guards of the lands a lord wins, by the share of his fight power in theirs. The forecast before a fight says it in
// words (data/language/source/combat.lua).
#pragma once

void PrintForecasts(int matchUps);
