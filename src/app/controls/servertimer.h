// Functions that run once, when the server's clock reaches a time. They belong to the scene that was running
// when the first of them was added. When that scene ends, all of them are dropped.
#pragma once
#include "base/kept.h"

int AddTimer(double serverTime, Kept<void()> function);
void RemoveTimer(int id);  // an unknown id is ignored
void AdvanceTimers(double seconds);  // call after a time in which no frame has run
