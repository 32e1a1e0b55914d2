// Growth of heroes and soldiers, without the bonuses of their player.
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

// Returns the increase of the attribute per level. `star` is the row for the hero's quality and star.
double GrowthPerLevel(const script::Table& hero, const script::Table& star, const HeroGrowth& growth);
std::vector<std::pair<std::string, double>> HeroAttributesAtLevel(const script::Table& hero,
                                                                  const script::Table& star, int level);

// Calls `raise` for each attribute that a soldier's stars increase. If several stars name the same attribute,
// only the lowest of them counts.
void ForEachStarRaise(const script::Table& feats, int star,
                      const std::function<void(std::string_view attribute, double thousandths)>& raise);
inline double RaiseByThousandths(double value, double thousandths) {
    return std::floor(value + value * thousandths / 1000);
}

using IsOpen = std::function<bool(const script::Entry&)>;
// Returns the skill that an entry in a soldier type's skill list gives. If the entry has several forms, this
// is the form for the most stars that `open` accepts. Returns an empty handle if `open` rejects the entry.
script::Table FindUnlockedSkill(const script::Entry& entry, const IsOpen& open);

}  // namespace battle
