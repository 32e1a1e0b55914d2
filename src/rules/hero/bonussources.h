// Iterates over the bonuses from a hero's talents and equipment. Attributes, skill levels and soldier levels
// all use them in the same order.
#pragma once
#include <cstdint>
#include <functional>

#include "config/names/heroes.h"
#include "script/value.h"

// A bonus from equipment. `param` is the id of the skill, or tells how the attribute grows: by `value`
// percent, by `value` thousandths per hero level, otherwise by `value`.
struct AttrEntry {
    enum Type : int64_t { Attack = 1, Defence, Magic, Soldiers, Skill = 10 };
    enum Growth : int64_t { Percent = 1, PerLevel };
    int64_t type = 0, param = 0;
    double value = 0;
};

struct BonusVisitor {
    std::function<void(int64_t skill, int talentLevel)> talent;
    std::function<void(const AttrEntry&)> equipment;
};

// Without a `heroId`, only the template's talents are used.
void VisitTalentBonuses(const config::hero& heroTemplate, int star, int64_t heroId, const BonusVisitor& to);
void VisitEquipmentBonuses(int64_t heroId, const BonusVisitor& to);
inline void VisitHeroBonuses(const config::hero& heroTemplate, int star, int64_t heroId,
                             const BonusVisitor& to) {
    VisitTalentBonuses(heroTemplate, star, heroId, to);
    if (heroId) VisitEquipmentBonuses(heroId, to);
}
