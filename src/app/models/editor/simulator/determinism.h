#pragma once

// Runs a round of the simulator's armies twice with the same seed and compares the two logs. Prints the time
// and memory that the first run needed.
void TestDeterminism();
