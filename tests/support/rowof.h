// Where in data/ the row of a generated table is told, so that a test names the place to mend.
#pragma once
#include <filesystem>
#include <fstream>
#include <regex>

#include "base/files.h"
#include "base/format.h"

// " (data/guide/tasks.lua:37)"; empty for numbers that a rule counts.
inline std::string RowOf(int64_t id) {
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
