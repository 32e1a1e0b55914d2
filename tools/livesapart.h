// Runs the lives of simulated players, each in a process and a world of its own.
#pragma once
#include <filesystem>
#include <functional>
#include <string>

struct LifeResult {
    std::string end;  // summary of the life
    bool isBlocked = false;  // something blocked the player that shouldn't
};
struct LifeFolders {
    // A new folder, which is deleted after the life. It contains the world, "now.world".
    std::filesystem::path own;
    std::filesystem::path kept;  // the folder for files that are kept, such as the log
};
using SimulateLife = std::function<LifeResult(unsigned seed, const LifeFolders& home)>;

// Returns 1 if something blocked the player, else 0.
int SimulateLives(const std::filesystem::path& log, unsigned seed, const SimulateLife& live);
// Runs `count` lives, $JOBS of them at the same time (default: four). Each log is named by the life's seed.
int SimulateLives(unsigned count, unsigned firstSeed, const std::filesystem::path& folder,
                  const SimulateLife& live);
