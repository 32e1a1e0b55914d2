// Runs many fights between the simulator's armies and prints the results.
#pragma once
#include "app/models/editor/simulator/steps.h"

Steps TallyFights();      // how often each result occurs
Steps CountWinsInARow();  // consecutive wins of the attacking team, which continues with its survivors only
