// Finds the line in data/ that defines a row of a generated table, so that a failing test names the place to
// fix.
#pragma once
#include <filesystem>
#include <fstream>
#include <map>
#include <regex>

#include "base/files.h"
#include "base/format.h"

// Returns text like " (data/guide/tasks.lua:37)" for "tasks/10001.lua", or an empty text for computed rows.
inline std::string SourceLineOf(const std::string& table) {
    static const std::map<std::string, std::vector<const char*>> lists{
        {"heros", {"economy/herolist.lua"}},
        {"item", {"economy/items.lua", "economy/artifacts.lua"}},
        {"soldiers", {"economy/soldiers.lua"}},
        {"tasks", {"guide/tasks.lua", "guide/wartasks.lua"}}};
    const size_t slash = table.rfind('/');
    const auto found = lists.find(table.substr(0, slash));
    if (found == lists.end()) return {};
    const std::filesystem::path data = std::filesystem::path(base::TheFiles().FullPath("ui")) / "../../data";
    const int id = std::atoi(table.c_str() + slash + 1);
    const std::regex row(base::Format(R"(\{(id = )?%d,|^ +\w+\(%d,)", id, id));
    for (const char* name : found->second) {
        std::ifstream file(data / name);
        int number = 0;
        for (std::string line; std::getline(file, line);)
            if (++number; std::regex_search(line, row)) return base::Format(" (data/%s:%d)", name, number);
    }
    return {};
}
