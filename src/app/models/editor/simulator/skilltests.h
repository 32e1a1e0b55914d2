// One fight for each skill, in which every chance succeeds, to see what its damage is made of. The files in
// the writable folder are written when all fights are done.
#pragma once
#include "app/models/editor/simulator/steps.h"

constexpr const char* soldierTestFile = "editercbtlog.combatlog";
constexpr const char* heroTestFile = "editercbtHerolog.combatlog";

Steps TestSoldierSkills();  // of every soldier type, in the first stack of the attack team
Steps TestHeroSkills();     // by the attack team's hero
