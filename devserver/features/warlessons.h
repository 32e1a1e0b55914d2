// The war's tutorial ("lessons"). It takes place in cities of its own, each of which covers a real city of the player's country.
#pragma once
#include "devserver/server.h"

namespace dev {

constexpr const char* lessonArmy = "warguidearmy";  // replaces the team's "wararmy" during the tutorial

void BeginLessons(Lord& lord, int64_t country);
int64_t RealCity(World& world, int64_t city);  // the real city below a city of the tutorial; any other city is returned as it is
int64_t LessonAt(World& world, int64_t realCity);  // the city of the tutorial that covers the real one; 0 if there is none

void SendHelp(World& lord, const Row& city);  // sends the king's army to the tutorial's last battle
bool AreLessonsOver(World& world);  // also true if the player has skipped the tutorial
void EndLessons(Lord& lord);
bool CountsForTasks(World& world, const Row& row);  // of cities, only those of the tutorial count

}  // namespace dev
