// One-shot functions that run when the server's clock reaches a time. All are forgotten when the scene ends on which the
// first of them was started.
#pragma once
#include <functional>

int AddTimer(double serverTime, std::function<void()> function);
void RemoveTimer(int id);  // an id that doesn't wait is ignored
void SkipTimers(double seconds);  // in which no frame ran
