// Growth of heroes, without the bonuses of their player.
#pragma once
#include <array>
#include <string>
#include <utility>
#include <vector>

#include "config/names/heroes.h"
#include "script/value.h"

struct HeroGrowth {
    const char *attribute, *source;  // fields of the hero's template
    double factor;
};
constexpr std::array<HeroGrowth, 4> heroGrowth{{{"attack", "strength", 0.01},
                                                {"defence", "constitution", 0.01},
                                                {"magic", "intelligence", 0.01},
                                                {"soldiers", "leadership", 1}}};

// Returns the increase of the attribute per level. `star` is the row for the hero's quality and star.
double GrowthPerLevel(const script::Table& hero, const config::herostar& star, const HeroGrowth& growth);
std::vector<std::pair<std::string, double>> HeroAttributesAtLevel(const config::hero& hero,
                                                                  const config::herostar& star, int level);
