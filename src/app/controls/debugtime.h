// Where the start's time goes: moments with a name, printed with what passed between them.
#pragma once
#include <string>

void DebugTime(const std::string& mark);
void PrintDebugTime();
