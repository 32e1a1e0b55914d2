// Iterates over the bonuses from a hero's talents and equipment. Attributes, skill levels and soldier levels
// all use them in the same order.
#pragma once
#include <cstdint>
#include <functional>

#include "script/value.h"

// A bonus from equipment. `type` is 1 for attack, 2 defence, 3 magic, 4 soldiers and 10 for a skill. `param`
// is the skill's id, or tells how an attribute grows: 1 by `value` percent, 2 by `value` thousandths per hero
// level, otherwise by `value`.
struct AttrEntry {
    int64_t type = 0, param = 0;
    double value = 0;
};

struct BonusVisitor {
    std::function<void(int64_t skill, int talentLevel)> talent;
    std::function<void(const AttrEntry&)> equipment;
};

// Without a `heroId`, only the template's talents are used.
void VisitTalentBonuses(const script::Table& heroTemplate, int star, int64_t heroId, const BonusVisitor& to);
void VisitEquipmentBonuses(int64_t heroId, const BonusVisitor& to);
inline void VisitHeroBonuses(const script::Table& heroTemplate, int star, int64_t heroId,
                             const BonusVisitor& to) {
    VisitTalentBonuses(heroTemplate, star, heroId, to);
    if (heroId) VisitEquipmentBonuses(heroId, to);
}
