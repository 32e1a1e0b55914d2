// Compares what two runs of the same battle wrote down.
#pragma once
#include <functional>
#include <string>
#include <vector>

class TqrNetMsg;

using LogLines = std::vector<std::string>;
LogLines ReadLogLines(const TqrNetMsg& message);

// Shows the first three differences, each with the lines around it, and reports that there are some. True
// when there is none; false also when a log is empty.
bool CheckCombatLogs(const LogLines& server, const LogLines& client,
                     const std::function<void(const std::string&)>& output);
