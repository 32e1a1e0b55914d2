// What other features tell the tasks.
#pragma once
#include "devserver/lord.h"

namespace dev {

void BeginLine(Lord& lord, int64_t first);                // of tasks; nothing when there is none, or he has it
void BeginCountrysTasks(Lord& lord);                      // behind the war's lessons; they go on from season to season
void CountDone(Lord& lord, int tag, int64_t amount);      // for tasks that ask how much a request did

// What the king's first tasks teach lies behind him: every function is open, and the war's lessons are over.
void EndFirstDays(Lord& lord);
void KnowStories(Lord& lord);  // whatever is told by itself has been told, also today's reminder

}  // namespace dev
