// Many fights of the simulator's armies; what comes out is printed.
#pragma once
#include "app/models/editor/simulator/steps.h"

Steps TallyFights();      // how often each result comes
Steps CountWinsInARow();  // of the attack team, whose survivors alone go on to the next fight
