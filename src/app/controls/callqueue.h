#pragma once
#include "base/kept.h"

// Puts a function into the queue of DelayCallQueue. Once the queued functions have used `budget` seconds of a
// frame, the others wait for the next frame. DelayCallQueue's own budget is 0.01 s. Only the first call to an
// empty queue sets the budget.
void QueueCall(Kept<void()> function, double budget);
