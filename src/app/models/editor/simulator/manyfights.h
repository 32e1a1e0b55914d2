// Runs many fights between the simulator's armies and prints the results.
#pragma once
#include "app/models/editor/simulator/longtask.h"

LongTask TallyFights();      // how often each result occurs
LongTask
CountWinsInARow();  // consecutive wins of the attacking team, which continues with its survivors only
