// Run one fight for each skill, in which every chance succeeds, to show how its damage is calculated. The
// files in the writable folder are written after the last fight.
#pragma once
#include "app/models/editor/simulator/longtask.h"

constexpr const char* soldierTestFile = "editercbtlog.combatlog";
constexpr const char* heroTestFile = "editercbtHerolog.combatlog";

LongTask
TestSoldierSkills();  // the skills of every soldier type, tested by the first stack of the attack team
LongTask TestHeroSkills();  // tested by the attack team's hero
