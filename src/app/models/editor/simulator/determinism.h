#pragma once

// Fights the simulator's armies twice with one seed and compares what both runs wrote down. Prints what the
// first one took.
void TestDeterminism();
