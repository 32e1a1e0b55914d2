#pragma once

// Every soldier type that players can train against every other one and against its like, on both sides, for the same
// price. Prints how many of its fights each type wins, over all cases and case by case.
void FightAllPairs(int fightsEach);
