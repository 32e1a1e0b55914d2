// Runs the lives of simulated players, each in a process and a world of its own.
#pragma once
#include <filesystem>
#include <functional>
#include <string>

struct Life {
    std::string end;  // summary of the life
    bool isBlocked = false;  // something blocked the player that shouldn't
};
struct Home {
    // A new folder, which is deleted after the life. It contains the world, "now.world".
    std::filesystem::path own;
    std::filesystem::path kept;  // the folder for files that are kept, such as the log
};
using Live = std::function<Life(unsigned seed, const Home& home)>;

// Returns 1 if something blocked the player, else 0.
int LiveApart(const std::filesystem::path& log, unsigned seed, const Live& live);
// Runs `count` lives, whose logs are named by their seeds: $JOBS at once, by default four.
int LiveApart(unsigned count, unsigned firstSeed, const std::filesystem::path& folder, const Live& live);
