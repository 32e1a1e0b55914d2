// How heroes and soldiers grow, before whatever their lord adds.
#pragma once
#include <array>
#include <cmath>
#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "script/value.h"

namespace battle {

struct HeroGrowth {
    const char *attribute, *source;  // fields of the hero's template
    double factor;
};
constexpr std::array<HeroGrowth, 4> heroGrowth{{{"attack", "strength", 0.01},
                                                {"defence", "constitution", 0.01},
                                                {"magic", "intelligence", 0.01},
                                                {"soldiers", "leadership", 1}}};

// `star`: the row of his quality and star. With each level the attribute rises by this:
double GrowthOf(const script::Table& hero, const script::Table& star, const HeroGrowth& growth);
std::vector<std::pair<std::string, double>> GrownHero(const script::Table& hero, const script::Table& star,
                                                      int level);

// Stars raise a soldier's attributes by thousandths; of one attribute only the lowest star that names it counts.
void RaiseByStars(const script::Table& feats, int star,
                  const std::function<void(std::string_view attribute, double thousandths)>& raise);
inline double Raised(double value, double thousandths) {
    return std::floor(value + value * thousandths / 1000);
}

// What an entry of a type's skills gives: itself, or of several forms the one for the most stars that is open.
using IsOpen = std::function<bool(const script::Entry&)>;
script::Table OpenSkill(const script::Entry& entry, const IsOpen& open);

}  // namespace battle
