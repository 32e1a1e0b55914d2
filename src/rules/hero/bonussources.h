// What a hero's talents and equipment give, walked in one order for attributes, skill levels and soldier
// levels alike.
#pragma once
#include <cstdint>
#include <functional>

#include "script/value.h"

// One attribute of equipment: type 1 attack, 2 defence, 3 magic, 4 soldiers, 10 a skill; param says how it
// counts.
struct AttrEntry {
    int64_t type = 0, param = 0;
    double value = 0;
};

struct BonusSources {
    std::function<void(int64_t skill, int talentLevel)> talent;
    std::function<void(const AttrEntry&)> equipment;
};

// Without a hero's dataId only the talents of the template count.
void WalkTalents(const script::Table& heroTemplate, int star, int64_t heroId, const BonusSources& to);
void WalkEquipment(int64_t heroId, const BonusSources& to);
inline void WalkBonusSources(const script::Table& heroTemplate, int star, int64_t heroId,
                             const BonusSources& to) {
    WalkTalents(heroTemplate, star, heroId, to);
    if (heroId) WalkEquipment(heroId, to);
}
