#pragma once
#include <functional>

// As DelayCallQueue, which has a budget of 0.01 s: each frame runs as many functions as fit into it, one at least. It is that of
// whoever comes to an empty queue.
void QueueCall(std::function<void()> function, double budget);
