// Measures how long the steps of the program's start take. DebugTime records a named moment. PrintDebugTime
// logs all moments with the time between them.
#pragma once
#include <string>

void DebugTime(const std::string& mark);
void PrintDebugTime();
