// The war's tutorial ("lessons"). It takes place in cities of its own, each of which covers a real city
// of the player's country.
#pragma once
#include "devserver/server.h"
#include "record/names/warmap.h"

namespace dev {

constexpr const char* tutorialArmy = "warguidearmy";  // replaces the team's "wararmy" during the tutorial

void BeginTutorial(Lord& lord, int64_t country);
// The real city below a city of the tutorial; any other city is returned as it is.
int64_t RealCity(RealmView& world, int64_t city);
// The city of the tutorial that covers the real one; 0 if there is none.
int64_t TutorialCityAt(RealmView& world, int64_t realCity);

// Sends the king's army to the tutorial's last battle.
void SendHelp(RealmView& lord, const record::warcity& city);
bool IsTutorialOver(RealmView& world);  // also true if the player has skipped the tutorial
void EndTutorial(Lord& lord);
// False for real cities: tasks only count cities of the tutorial.
bool CountsForTasks(RealmView& world, const Row& row);

}  // namespace dev
