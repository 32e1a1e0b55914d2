// Finds the line in data/ that defines a row of a generated table, so that a failing test names the place to
// fix.
#pragma once
#include <filesystem>
#include <fstream>
#include <regex>

#include "base/files.h"
#include "base/format.h"

// Returns text like " (data/guide/tasks.lua:37)", or an empty text for computed ids.
inline std::string SourceLineOf(int64_t id) {
    if (id <= 0) return {};
    const std::filesystem::path data = std::filesystem::path(base::TheFiles().FullPath("ui")) / "../../data";
    const std::regex row(base::Format(R"((\{|\(|\bid = )%d,)", id));
    for (const auto& entry : std::filesystem::recursive_directory_iterator(data)) {
        if (entry.path().extension() != ".lua") continue;
        std::ifstream file(entry.path());
        int number = 0;
        for (std::string line; std::getline(file, line);)
            if (++number; std::regex_search(line, row))
                return base::Format(" (data/%s:%d)", entry.path().lexically_relative(data).string(), number);
    }
    return {};
}
