#include "rules/army/soldiermanager.h"

#include <algorithm>
#include <cmath>
#include <set>

#include "base/log.h"
#include "battle/skilltmpl.h"
#include "config/skills.h"
#include "config/soldiers.h"
#include "record/army.h"
#include "rules/army/skillmanager.h"
#include "rules/city/citymgr.h"
#include "rules/records/records.h"

namespace {

const ManagerClass<SoldierManager> soldierManager{"soldier.soldiermanager"};

// Completes the row of a soldier type: sets defaults for missing fields, and copies the range of its base
// skill.
void CompleteSoldierRow(int64_t id, script::Table& row) {
    if (!row.Has("resid")) row.Set("resid", row["tmplid"]);
    if (!row.Has("grade")) row.Set("grade", 1);
    const config::soldierskill base = config::soldiertype(row).skills().Sub(-1);
    if (!base) return printMismatch("soldier tmpl %d no base skill", id);
    script::Table skill = Skills().GetSkillTmpl(base.skId());
    if (!skill) return printMismatch("soldier tmpl %d base skill %d not exist", id, base.skId());
    row.Set("baseRange", skill["range"]);
    skill.Set("type", battle::SKILL_TYPE::BASE);
}
const ConfigCompletion soldiers{"soldiers", CompleteSoldierRow};

// Raises the attributes by what the soldier's stars add. If several stars name the same attribute, only the
// lowest of them counts.
void RaiseByStars(const script::Table& feats, int star, AttributeMap& values) {
    std::set<std::string> raised;
    const auto raise = [&values](std::string_view name, double thousandths) {
        double& value = values[name];
        value = std::floor(value + value * thousandths / 1000);
    };
    for (int i = 1; feats && i <= star && feats.Has(i); ++i)
        for (const script::Entry& feat : feats.Sub(i).Entries()) {
            const std::string name = feat.key.Text();
            if (!raised.insert(name).second) continue;
            const double thousandths = feat.value.Number();
            if (name == "damage") {
                raise("dmgMin", thousandths);
                raise("dmgMax", thousandths);
            } else {
                raise(name, thousandths);
            }
        }
}

// Returns the skill that an entry in a soldier type's skill list gives. If the entry has several
// forms, this is the form for the most stars that `isOpen` accepts. Returns an empty handle if
// `isOpen` rejects the entry.
config::soldierskill FindUnlockedSkill(const script::Entry& entry, const auto& isOpen) {
    if (!isOpen(entry)) return {};
    const config::soldierskill skill(entry.value.AsTable());
    if (skill.Has("skId")) return skill;
    script::Table best;
    for (const script::Entry& form : skill.Entries())
        if (form.value.AsTable() && isOpen(form)) best = form.value.AsTable();
    return config::soldierskill(best);
}

}  // namespace

void SoldierManager::init() {
    for (const auto& row : Config<config::soldiercarry>().Rows()) carry_[row.level()] = row.carry();
}

AttributeMap SoldierManager::GetSoldierAttrs(int64_t tmplId, int star, int level, bool withSchool) {
    auto soldier = GetSoldierTemplate(tmplId);
    const script::Table levels = soldier ? Config("soldierattrs", soldier.attrId()) : nullptr;
    script::Table row = levels.Sub(std::max(1, level));
    if (!row) row = levels.Sub(levels.Length());  // a newer server may have higher levels
    if (!row) {
        printMismatch("soldier type %d has no attributes at level %d", tmplId, level);
        return {};
    }
    AttributeMap values(row);
    RaiseByStars(soldier.feats(), star, values);
    if (withSchool)
        for (const auto& [name, value] : City().GetSoldierSchoolAttr(CityMgr::BuildingFunc_SoldierSchoolTp1 +
                                                                     static_cast<int>(soldier.type()) - 1))
            values[name] += value;
    return values;
}

int64_t SoldierManager::GetMaxLevel() {
    int64_t top = 0;
    for (const auto& soldier : AllRecords<record::soldier>()) top = std::max(top, soldier->level());
    return top;
}

bool SoldierManager::AreConditionsMet(const ConfigTable<config::skillcondition>& conditions) {
    for (const auto& needed : conditions.Rows()) {
        auto other = GetSoldierDataByTmplId(needed.soldier());
        if (!other || other->star() < needed.star()) return false;
    }
    return true;
}

std::vector<SoldierManager::Skill> SoldierManager::GetSoldierActiveSkills(int64_t tmplId, int star,
                                                                          bool ignoreConditions) {
    auto soldier = GetSoldierTemplate(tmplId);
    std::vector<Skill> skills;
    if (!soldier) return skills;
    auto open = [&](const script::Entry& entry) {
        return entry.key.Int() <= star &&
               (ignoreConditions ||
                AreConditionsMet(config::soldierskill(entry.value.AsTable()).condition()));
    };
    for (const script::Entry& entry : soldier.skills().Entries()) {
        const config::soldierskill taken = FindUnlockedSkill(entry, open);
        const config::skill skill = taken ? Skills().GetSkillTmpl(taken.skId()) : nullptr;
        if (skill.bufflist().Length() > 0) skills.push_back({taken.skId(), taken.skLv(1)});
    }
    auto own = ignoreConditions ? nullptr : GetSoldierDataByTmplId(tmplId);
    script::Table united = soldier.uniteSkills();
    if (own && united) {
        for (const auto& raised : AllRecords<record::soldierUniteSkill>({.soldierId = own->dataId()})) {
            script::Table levels = united.Sub(raised->pos());
            if (const config::soldierskill entry(levels ? levels.Sub(raised->level()) : nullptr); entry)
                skills.push_back({entry.skId(), entry.skLv(1)});
        }
    }
    std::sort(skills.begin(), skills.end());
    return skills;
}

SoldierManager::Condition SoldierManager::checkUniteSkillCondition(const config::soldierskill& skill) {
    Condition result{true, 0, 0};
    for (const auto& needed : skill.condition().Rows()) {
        auto other = GetSoldierDataByTmplId(needed.soldier());
        result = {other && other->star() >= needed.star(), needed.soldier(), needed.star()};
        if (!result.isMet) break;
    }
    return result;
}
