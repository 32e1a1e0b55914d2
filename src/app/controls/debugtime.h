// Measures where the time goes at the start: named moments, printed with the time between them.
#pragma once
#include <string>

void DebugTime(const std::string& mark);
void PrintDebugTime();
