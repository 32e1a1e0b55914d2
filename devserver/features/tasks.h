// What other features tell the tasks.
#pragma once
#include "devserver/lord.h"

namespace dev {

void BeginLine(Lord& lord, int64_t first);                // of tasks; nothing when there is no such task
void CountDone(Lord& lord, int tag, int64_t amount);      // for tasks that ask how much a request did

}  // namespace dev
