#include "rules/hero/herogrowth.h"

#include <cmath>

#include "config/heroes.h"

double GrowthPerLevel(const script::Table& hero, const config::herostar& star, const HeroGrowth& growth) {
    return hero.Number(growth.source) * star.talentGrow() / 1000 * growth.factor;
}

std::vector<std::pair<std::string, double>> HeroAttributesAtLevel(const config::hero& hero,
                                                                  const config::herostar& star, int level) {
    const double talent = star.talentGrow();
    std::vector<std::pair<std::string, double>> values;
    // The order of the operations matters: it decides how floating-point results are rounded.
    for (const HeroGrowth& growth : heroGrowth)
        values.emplace_back(growth.attribute,
                            std::floor(hero.Number(growth.attribute) +
                                       level * hero.Number(growth.source) * talent / 1000 * growth.factor));
    values.insert(values.begin() + 3, {"magicgrow", std::floor(hero.intelligence() * talent * 0.01)});
    values.emplace_back("soldierlimit", 0);
    const script::Table byStar = hero.starAttr(), own = byStar ? byStar.Sub(star.star()) : script::Table();
    for (auto& [name, value] : values) value += (own ? own.Number(name) : 0) + star.Number(name);
    return values;
}
