#include "app/models/combat/combatlogs.h"

#include <algorithm>

#include "base/log.h"

namespace {

// Removes the module at the beginning of a line, which differs between programs.
std::string_view WithoutModulePrefix(std::string_view line) {
    const size_t end = line.starts_with('[') ? line.find(']') : line.npos;
    return end == line.npos ? line : line.substr(end + 1);
}

}  // namespace

bool CheckCombatLogs(const LogLines& server, const LogLines& client,
                     const std::function<void(const std::string&)>& output) {
    if (server.empty() || client.empty()) {
        printInfo("combat log not ready svrLen/cltLen %d/%d", server.size(), client.size());
        return false;
    }
    constexpr size_t around = 40;
    constexpr int most = 3;
    const size_t length = std::max(server.size(), client.size());
    const std::string missing = "nil";
    auto line = [&missing](const LogLines& log, size_t number) -> const std::string& {
        return number <= log.size() ? log[number - 1] : missing;
    };
    int differences = 0;
    for (size_t i = 1; i <= length; ++i) {
        if (i <= server.size() && i <= client.size() &&
            WithoutModulePrefix(server[i - 1]) == WithoutModulePrefix(client[i - 1]))
            continue;
        if (differences++ == most) break;
        output(base::Format("combat diff log %d svr/clt : %s/%s", i, line(server, i), line(client, i)));
        for (size_t j = i > around ? i - around : 1; j <= std::min(i + around, length); ++j)
            output(base::Format("combat diff log %d round %d svr/clt : %s/%s", i, j, line(server, j),
                                line(client, j)));
    }
    if (differences)
        printMismatch("find combat diff log");
    else
        printInfo("combat log svrLen/cltLen %d/%d no diff", server.size(), client.size());
    return differences == 0;
}
