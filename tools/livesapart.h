// Lives of played lords, each in a process and a world of its own.
#pragma once
#include <filesystem>
#include <functional>
#include <string>

struct Life {
    std::string end;  // what became of him
    bool isHeld = false;  // by something that shouldn't
};
struct Home {
    std::filesystem::path own;  // a new folder, which goes with him; the world is its "now.world"
    std::filesystem::path kept;  // the folder of what stays, as his log does
};
using Live = std::function<Life(unsigned seed, const Home& home)>;

// 1 when something held him, else 0.
int LiveApart(const std::filesystem::path& log, unsigned seed, const Live& live);
// So many, whose logs bear their seeds; $JOBS at once, else four.
int LiveApart(unsigned count, unsigned firstSeed, const std::filesystem::path& folder, const Live& live);
