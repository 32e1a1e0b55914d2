#include "battle/growth.h"

#include <cmath>
#include <set>

namespace battle {

double GrowthPerLevel(const script::Table& hero, const script::Table& star, const HeroGrowth& growth) {
    return hero.Number(growth.source) * star.Number("talentGrow") / 1000 * growth.factor;
}

std::vector<std::pair<std::string, double>> HeroAttributesAtLevel(const script::Table& hero,
                                                                  const script::Table& star, int level) {
    const double talent = star.Number("talentGrow");
    std::vector<std::pair<std::string, double>> values;
    // The order of the operations matters: it decides how floating-point results are rounded.
    for (const HeroGrowth& growth : heroGrowth)
        values.emplace_back(growth.attribute,
                            std::floor(hero.Number(growth.attribute) +
                                       level * hero.Number(growth.source) * talent / 1000 * growth.factor));
    values.insert(values.begin() + 3, {"magicgrow", std::floor(hero.Number("intelligence") * talent * 0.01)});
    values.emplace_back("soldierlimit", 0);
    const script::Table byStar = hero.Sub("starAttr"),
                        own = byStar ? byStar.Sub(star.Int("star")) : script::Table();
    for (auto& [name, value] : values) value += (own ? own.Number(name) : 0) + star.Number(name);
    return values;
}

void ForEachStarRaise(const script::Table& feats, int star,
                      const std::function<void(std::string_view, double)>& raise) {
    std::set<std::string> raised;
    for (int i = 1; feats && i <= star && feats.Has(i); ++i)
        for (const script::Entry& feat : feats.Sub(i).Entries()) {
            const std::string name = feat.key.Text();
            if (!raised.insert(name).second) continue;
            const double share = feat.value.Number();
            if (name != "damage") {
                raise(name, share);
                continue;
            }
            raise("dmgMin", share);
            raise("dmgMax", share);
        }
}

script::Table FindUnlockedSkill(const script::Entry& entry, const IsOpen& open) {
    if (!open(entry)) return {};
    const script::Table skill = entry.value.AsTable();
    if (skill.Has("skId")) return skill;
    script::Table best;
    for (const script::Entry& form : skill.Entries())
        if (form.value.AsTable() && open(form)) best = form.value.AsTable();
    return best;
}

}  // namespace battle
