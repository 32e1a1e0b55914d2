#pragma once
#include <functional>

// Like DelayCallQueue, whose budget is 0.01 s: once the budget is spent, the remaining functions wait for the
// next frame. The budget is set by the first call to an empty queue.
void QueueCall(std::function<void()> function, double budget);
