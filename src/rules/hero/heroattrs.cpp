// Computes a hero's attributes from template and level, stars, talents, equipment, headquarters and lord.
// Percentages are applied last.
#include <cmath>

#include "base/log.h"
#include "battle/skilltmpl.h"
#include "config/heroes.h"
#include "config/skills.h"
#include "record/player.h"
#include "rules/army/skillmanager.h"
#include "rules/city/citymgr.h"
#include "rules/hero/bonussources.h"
#include "rules/hero/heroattributes.h"
#include "rules/hero/heromanager.h"
#include "rules/records/records.h"

namespace {

struct AttributeSum {
    AttributeMap values, percent;

    void AddTalent(int64_t skillId, int talentLevel) {
        const config::skill skill = Skills().GetSkillTmpl(skillId);
        if (skill.type() != battle::SKILL_TYPE::HERO_ATTRIBUTES) return;
        const script::Function param = skill.param().AsFunction();
        const script::Table given = param ? param.TryCall(talentLevel).AsTable() : script::Table();
        if (!given) return;
        for (auto& [name, value] : values) {
            value += given.Number(name);
            if (double share = given.Number(name + "Percent")) percent[name] += share;
        }
    }

    void AddEquipment(const AttrEntry& entry, int level) {
        if (entry.type < 1 || entry.type > std::ssize(heroAttributes)) return;
        const char* name = heroAttributes[entry.type - 1];
        if (entry.param == AttrEntry::Percent) {
            percent[name] += entry.value;
        } else if (entry.param == AttrEntry::PerLevel) {
            values[name] += std::floor(entry.value * level / 1000);
            if (entry.type == AttrEntry::Magic) values["magicgrow"] += entry.value;
        } else {
            values[name] += entry.value;
        }
    }
};

}  // namespace

AttributeMap HeroManager::GetHeroAttrs(int64_t heroId, int64_t tmplId, int star, int level, bool withExtras) {
    return HeroAttrs(heroId, tmplId, star, level, withExtras, nullptr);
}

AttributeMap HeroManager::GetHeroAttrs(int64_t tmplId, int star, int level, const AdjustAttrs& adjust) {
    return HeroAttrs(0, tmplId, star, level, false, adjust);
}

// The row with the growth of attributes at this star. A newer server may have more stars than the table;
// they count as the table's highest star.
config::herostar HeroManager::GrowthAtStar(int64_t quality, int64_t star) const {
    auto above = stars_.upper_bound({quality, star});
    return above != stars_.begin() && (--above)->first.first == quality ? above->second : script::Table();
}

AttributeMap HeroManager::HeroAttrs(int64_t heroId, int64_t tmplId, int star, int level, bool withExtras,
                                    const AdjustAttrs& adjust) {
    const config::hero hero = GetHeroTemplate(tmplId);
    const config::herostar row = hero ? GrowthAtStar(hero.quality(), star) : nullptr;
    if (!row) {
        printMismatch("hero %d has no attributes at star %d", tmplId, star);
        return {};
    }

    AttributeSum sum;
    AttributeMap& values = sum.values;
    for (const auto& [name, value] : HeroAttributesAtLevel(hero, row, level)) values[name] = value;
    if (heroId) values["soldierlimit"] += static_cast<double>(City().GetTeamSoldierTmplLimit());
    VisitTalentBonuses(hero, star, withExtras ? heroId : 0,
                       {[&](int64_t skill, int lv) { sum.AddTalent(skill, lv); }, {}});
    if (withExtras) {
        if (heroId)
            VisitEquipmentBonuses(heroId,
                                  {{}, [&](const AttrEntry& entry) { sum.AddEquipment(entry, level); }});
        for (const auto& [name, value] : City().GetHeadQuarterAttrs()) values[name] += value;
        if (auto lord = OneRecord<record::player>())
            for (auto& [name, value] : values)
                if (const Datum* own = lord->Find(name)) value += own->AsDouble();
    }
    if (adjust) adjust(values, sum.percent);
    for (const auto& [name, share] : sum.percent)
        if (double* value = values.Find(name)) *value += std::floor(*value * share / 100);
    return values;
}
