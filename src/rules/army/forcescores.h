// Scores that show why one team is stronger than another: soldiers, hero and country.
#pragma once
#include <array>

#include "script/value.h"

enum class FORCE {
    SOLDIER_LEVEL,
    SOLDIER_STAR,
    SOLDIER_COUNT,
    HERO_TALENT,
    HERO_ATTRIBUTES,
    HERO_MAGIC,
    PRIVATE_BUILDING,
    INSPIRE,
    DEFENCE
};
constexpr int FORCE_COUNT = 9;
using ForceScores = std::array<double, FORCE_COUNT>;

ForceScores GetForceScores(const script::Table& teamInfo);

// Each side's score relative to the higher one. Both are 0 if neither side has a score.
struct ForceShares {
    double own, enemy;
};
ForceShares CompareForce(double own, double enemy);
