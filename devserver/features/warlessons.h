// The war's lessons run on cities of their own, each of which stands on a city of the player's country.
#pragma once
#include "devserver/server.h"

namespace dev {

constexpr const char* lessonArmy = "warguidearmy";  // covers the team's "wararmy" while the lessons run

void BeginLessons(Lord& lord, int64_t country);
int64_t RealCity(World& world, int64_t city);      // the city itself when it is no lesson's
int64_t LessonAt(World& world, int64_t realCity);  // 0: none

void SendHelp(World& lord, const Row& city);  // of the king's, to the lessons' last battle
bool AreLessonsOver(World& world);  // or given up
void EndLessons(Lord& lord);
bool CountsForTasks(World& world, const Row& row);  // of cities only the lessons'

}  // namespace dev
