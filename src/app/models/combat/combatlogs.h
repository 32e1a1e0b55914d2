// Compares the logs of two runs of the same battle.
#pragma once
#include <functional>
#include <string>
#include <vector>

using LogLines = std::vector<std::string>;

// Prints the first three differences with the lines around them, and reports a mismatch. Returns true if
// there are no differences. Returns false if there are some, or if a log is empty.
bool CheckCombatLogs(const LogLines& server, const LogLines& client,
                     const std::function<void(const std::string&)>& output);
