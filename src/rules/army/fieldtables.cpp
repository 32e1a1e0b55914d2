#include "rules/army/fieldtables.h"

#include "config/heroes.h"
#include "config/skills.h"
#include "config/soldiers.h"
#include "rules/army/skillmanager.h"
#include "rules/army/soldiermanager.h"
#include "rules/hero/heromanager.h"
#include "rules/tables/localization.h"

namespace {
int FormulaResultToInt(double number) { return static_cast<int>(script::Value(number).Int()); }
}  // namespace

battle::SkillTmplPtr FieldTables::GetSoldierSkillTmpl(int id) {
    // After a change of language, the cached skills still have names in the previous language.
    if (language_ != localization.GetLanguageTag()) {
        language_ = localization.GetLanguageTag();
        skills_.clear();
    }
    if (auto found = skills_.find(id); found != skills_.end()) return found->second;
    const config::skill table = Skills().GetSkillTmpl(id);
    const battle::SkillTmplPtr skill = table ? std::make_shared<battle::SkillTmpl>(table) : nullptr;
    if (keep_ || cachesConfigRows) skills_[id] = skill;
    return skill;
}

battle::ProjectileTmplPtr FieldTables::GetProjectileTmpl(int id) {
    const config::projectiletype table = Config<config::projectiletype>(id);
    return table ? std::make_shared<battle::ProjectileTmpl>(table) : nullptr;
}

script::Table FieldTables::GetSoldierTemplate(int id) { return Soldiers().GetSoldierTemplate(id); }
script::Table FieldTables::GetHeroTemplate(int id) { return Heroes().GetHeroTemplate(id); }

std::optional<battle::SoldierInfo> FieldTables::GetSoldierInfo(int tmplid, double star, double level) {
    if (!keep_) return ReadSoldierInfo(tmplid, star, level);
    const auto [soldier, isNew] = soldiers_.try_emplace({tmplid, star, level});
    if (isNew) soldier->second = ReadSoldierInfo(tmplid, star, level);
    return soldier->second;
}

// Data of soldiers that are summoned during a battle. Bonuses of the player's buildings don't apply, because
// the server must get the same result.
std::optional<battle::SoldierInfo> FieldTables::ReadSoldierInfo(int tmplid, double star, double level) {
    const config::soldiertype tmpl = Soldiers().GetSoldierTemplate(tmplid);
    if (!tmpl) return {};
    battle::SoldierInfo info(tmpl);
    info.star = star;
    info.level = level;
    const int wholeStar = FormulaResultToInt(star), wholeLevel = std::max(1, FormulaResultToInt(level));
    info.attributes = battle::Attributes(
        script::Value(Soldiers().GetSoldierAttrs(tmplid, wholeStar, wholeLevel, false)).AsTable());
    for (const SoldierManager::Skill& skill : Soldiers().GetSoldierActiveSkills(tmplid, wholeStar, true))
        if (const battle::SkillTmplPtr skillTmpl = GetSoldierSkillTmpl(static_cast<int>(skill.skId)))
            info.skills.push_back({.tmpl = skillTmpl, .level = static_cast<double>(skill.skLv)});
    return info;
}
