// The part of the task system that other features use.
#pragma once
#include "devserver/lord.h"

namespace dev {

void StartTaskLine(Lord& lord, int64_t first);  // starts a line of tasks, unless it doesn't exist or the lord already has it
void BeginCountrysTasks(Lord& lord);  // starts the country's tasks, which begin after the war's tutorial and go on from season to season
void CountTaskProgress(Lord& lord, int tag, int64_t amount);  // counts for tasks that ask how much a request did, not how often it was sent

// Skips the king's first tasks: unlocks all features of the game and ends the war's tutorial.
void SkipFirstTasks(Lord& lord);
void MarkStoriesShown(Lord& lord);  // marks stories and today's reminders as shown, so that none opens by itself

}  // namespace dev
