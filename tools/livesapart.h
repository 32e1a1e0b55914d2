// Lives of played lords, each in a process and a world of its own.
#pragma once
#include <filesystem>
#include <functional>
#include <string>

struct Life {
    std::string end;  // what became of him
    bool isHeld = false;  // by something that shouldn't
};
using Live = std::function<Life(unsigned seed, const std::filesystem::path& folder)>;

// The world is FOLDER/now.world, and goes with the folder; what he prints stays in FOLDER.log. 1 when something held him, else 0.
int LiveApart(const std::filesystem::path& folder, unsigned seed, const Live& live);
// So many, in folders that bear their seeds; $JOBS at once, else four.
int LiveApart(unsigned count, unsigned firstSeed, const std::filesystem::path& folder, const Live& live);
