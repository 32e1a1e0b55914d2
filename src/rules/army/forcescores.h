// What makes one team stronger than another: soldiers, hero, country.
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

// Each side's part of the stronger one's score; both 0 when there is nothing to compare.
struct ForceShares {
    double own, enemy;
};
ForceShares CompareForce(double own, double enemy);
