// Functions that run once, when the server's clock reaches a time. All of them are dropped when the scene
// ends on which the first one was started.
#pragma once
#include <functional>

int AddTimer(double serverTime, std::function<void()> function);
void RemoveTimer(int id);  // an unknown id is ignored
void SkipTimers(double seconds);  // call after a time in which no frame has run
