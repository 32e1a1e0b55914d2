// The part of the task system that other features use.
#pragma once
#include "devserver/lord.h"

namespace dev {

// Starts a line of tasks, unless it doesn't exist or the lord already has it.
void StartTaskLine(Lord& lord, int64_t first);
// Starts the country's tasks, which begin after the war's tutorial and go on from season to season.
void BeginCountrysTasks(Lord& lord);
// Counts for tasks that ask how much a request did, not how often it was sent.
void CountTaskProgress(Lord& lord, int tag, int64_t amount);

// Skips the king's first tasks: unlocks all features of the game and ends the war's tutorial.
void SkipFirstTasks(Lord& lord);
// Marks stories and today's reminders as shown, so that none opens by itself.
void MarkStoriesShown(Lord& lord);

}  // namespace dev
