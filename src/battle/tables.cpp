#include "battle/tables.h"

#include <cmath>

#include "base/files.h"
#include "base/format.h"
#include "base/log.h"
#include "script/script.h"

namespace battle {
namespace {

script::Table Read(const char* folder, int id) {
    const std::string name = base::Format("config/%s/%d.lua", folder, id);
    const std::optional<std::string> text = base::TheFiles().Read(name);
    const script::Table table = text ? script::Evaluate(*text, name).AsTable() : script::Table();
    if (table) script::CompileFormulas(table, name);
    return table;
}

// What is missing stays so for the run.
template <class Kept, class Make>
Kept Get(std::unordered_map<int, Kept>& kept, int id, bool keep, const Make& make) {
    if (auto found = kept.find(id); found != kept.end()) return found->second;
    Kept made;
    base::Guarded("combat template", [&] { made = make(); });
    if (keep) kept.emplace(id, made);
    return made;
}

// Stars raise attributes by thousandths; of one attribute only the lowest star that names it counts.
void AddFeats(Attributes& attributes, const script::Table& feats, double star) {
    std::vector<std::string> taken;
    for (int i = 1; i <= star && feats.Has(i); ++i)
        for (const script::Entry& feat : feats.Sub(i).Entries()) {
            const std::string name = feat.key.Text();
            if (std::find(taken.begin(), taken.end(), name) != taken.end()) continue;
            taken.push_back(name);
            auto raise = [&](std::string_view key) {
                const std::optional<ATTR_TYPE> type = AttrOfKey(key);
                if (!type) return;
                const double value = attributes[*type];
                attributes.Set(*type, std::floor(value + value * feat.value.Number() / 1000));
            };
            if (name == "damage") {
                raise("dmgMin");
                raise("dmgMax");
            } else {
                raise(name);
            }
        }
}

// Entries of a star are a skill, or a list of ever stronger forms of one by star.
void AddSkills(SoldierInfo& info, const script::Table& list, CombatTables& tables) {
    auto add = [&](const script::Table& skill) {
        if (const SkillTmplPtr tmpl = tables.GetSoldierSkillTmpl(static_cast<int>(skill.Int("skId"))))
            info.skills.push_back({.tmpl = tmpl, .level = skill.Number("skLv", 1)});
    };
    for (const script::Entry& entry : list.Entries()) {
        if (entry.key.Number() > info.star) continue;
        const script::Table skill = entry.value.AsTable();
        if (skill.Has("skId")) {
            add(skill);
            continue;
        }
        script::Table strongest;
        for (const script::Entry& form : skill.Entries())
            if (form.key.Number() <= info.star) strongest = form.value.AsTable();
        if (strongest) add(strongest);
    }
}

}  // namespace

SkillTmplPtr ConfigTables::GetSoldierSkillTmpl(int id) {
    return Get(skills_, id, keep_, [&]() -> SkillTmplPtr {
        const script::Table table = Read("skills", id);
        if (!table) {
            printErrorWithoutThrow("can't find skill template id:%d", id);
            return nullptr;
        }
        const script::Value flight = table["projectile"];
        return std::make_shared<SkillTmpl>(table, flight.type() == script::Type::Number
                                                      ? Read("projectiles", static_cast<int>(flight.Int()))
                                                      : script::Table());
    });
}

ProjectileTmplPtr ConfigTables::GetProjectileTmpl(int id) {
    const script::Table table = Read("projectiles", id);
    return table ? std::make_shared<ProjectileTmpl>(table) : nullptr;
}

script::Table ConfigTables::GetSoldierTemplate(int id) {
    return Get(soldiers_, id, keep_, [&] {
        script::Table table = Read("soldiers", id);
        if (!table) return table;
        const script::Table base = table.Sub("skills").Sub(-1);
        if (const SkillTmplPtr skill =
                base ? GetSoldierSkillTmpl(static_cast<int>(base.Int("skId"))) : nullptr)
            table.Set("baseRange", skill->range);
        else
            printErrorWithoutThrow("soldier tmpl %d no base skill", id);
        return table;
    });
}

script::Table ConfigTables::GetHeroTemplate(int id) {
    return Get(heroes_, id, keep_, [&] { return Read("heros", id); });
}

Attributes ConfigTables::GetHeroAttributes(int tmplid, double, double level) {
    const script::Table table = GetHeroTemplate(tmplid);
    Attributes attributes;
    auto grow = [&](ATTR_TYPE type, const char* base, const char* growth, double factor) {
        attributes.Set(type, std::floor(table.Number(base) + level * table.Number(growth) * factor));
    };
    grow(ATTR_TYPE::ATK, "attack", "strength", 0.01);
    grow(ATTR_TYPE::DEF, "defence", "constitution", 0.01);
    grow(ATTR_TYPE::MAG, "magic", "intelligence", 0.01);
    grow(ATTR_TYPE::SOLDIERS, "soldiers", "leadership", 1);
    attributes.Set(ATTR_TYPE::SOLDIERLIMIT, 0);
    attributes.Set(ATTR_TYPE::MAGICGROW, table.Number("intelligence") * 10);
    return attributes;
}

std::optional<SoldierInfo> ConfigTables::GetSoldierInfo(int tmplid, double star, double level) {
    const script::Table table = GetSoldierTemplate(tmplid);
    if (!table) return {};
    SoldierInfo info(table);
    info.star = star;
    info.level = level;
    const int attrId = static_cast<int>(table.Int("attrId", tmplid));
    const script::Table rows = Get(attributes_, attrId, keep_, [&] { return Read("soldierattrs", attrId); });
    info.attributes = Attributes(rows.Sub(std::max(1.0, std::floor(level))));
    AddFeats(info.attributes, table.Sub("feats"), star);
    AddSkills(info, table.Sub("skills"), *this);
    return info;
}

MapTmplPtr ConfigTables::GetMapTemplate(int id) {
    return Get(maps_, id, keep_, [&]() -> MapTmplPtr {
        const script::Table table = Read("combatmap", id);
        return table ? std::make_shared<CombatMapTmpl>(table) : nullptr;
    });
}

}  // namespace battle
