#pragma once
#include <functional>

// As DelayCallQueue, which has a budget of 0.01 s: a frame runs no further function once it is spent. It is that of whoever comes to
// an empty queue.
void QueueCall(std::function<void()> function, double budget);
