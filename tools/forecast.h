// Prints how many fights against the guards of the lands a player wins, by the ratio of the player's fight
// power to theirs. The forecast before a fight expresses this in words (data/language/source/combat.lua).
#pragma once

void PrintForecasts(int matchUps);
