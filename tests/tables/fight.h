// Fights between teams of the game's data, without a display.
#pragma once
#include <string>
#include <vector>

namespace tables {

struct Side {
    int hero = 311;
    std::vector<std::pair<int, double>> heroSkills;  // id, level
    std::vector<int> soldiers = {1101, 1102, 1201};
    std::vector<std::pair<int, double>> soldierSkills;  // for every stack, besides those of its type
    std::vector<int> heroBuffs;
};

struct Outcome {
    double attackers, defenders;  // soldiers left
    double seconds;
    std::vector<std::string> log;
    std::vector<std::string> complaints;  // errors, and formulas without a valid result
};
Outcome Fight(const Side& attack, const Side& defence, uint32_t seed = 7, double seconds = 60);

}  // namespace tables
