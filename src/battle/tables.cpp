#include "battle/tables.h"

#include <cmath>

#include "base/files.h"
#include "base/format.h"
#include "base/log.h"
#include "battle/growth.h"
#include "script/script.h"

namespace battle {
namespace {

script::Table Read(const std::string& place) {
    const std::string name = "config/" + place + ".lua";
    const std::optional<std::string> text = base::TheFiles().Read(name);
    const script::WithoutRandom fair;
    const script::Table table = text ? script::Evaluate(*text, name).AsTable() : script::Table();
    if (table) script::CompileFormulas(table, name);
    return table;
}
script::Table Read(const char* folder, int id) { return Read(base::Format("%s/%d", folder, id)); }

// Returns the template with this id from the cache, or creates it with `make`. Missing and broken templates
// are cached, too.
template <class Cached, class Make>
Cached Get(std::unordered_map<int, Cached>& kept, int id, bool keep, const Make& make) {
    if (auto found = kept.find(id); found != kept.end()) return found->second;
    Cached made;
    base::RunGuarded("combat template", [&] { made = make(); });
    if (keep) kept.emplace(id, made);
    return made;
}

}  // namespace

SkillTmplPtr ConfigTables::GetSoldierSkillTmpl(int id) {
    return Get(skills_, id, keep_, [&]() -> SkillTmplPtr {
        const script::Table table = Read("skills", id);
        if (!table) {
            printMismatch("can't find skill template id:%d", id);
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
            printMismatch("soldier tmpl %d no base skill", id);
        return table;
    });
}

script::Table ConfigTables::GetHeroTemplate(int id) {
    return Get(heroes_, id, keep_, [&] { return Read("heros", id); });
}

Attributes ConfigTables::GetHeroAttributes(int tmplid, double star, double level) {
    const script::Table hero = GetHeroTemplate(tmplid);
    if (!stars_) stars_ = Read("hero/herostarupgrade");
    script::Table row;  // the highest row up to the hero's star
    for (const script::Entry& entry : stars_.Entries())
        if (const script::Table own = entry.value.AsTable();
            own["quality"] == hero["quality"] && own.Number("star") <= star)
            row = own;
    Attributes attributes;
    for (const auto& [name, value] : HeroAttributesAtLevel(hero, row, static_cast<int>(level)))
        if (const std::optional<ATTR_TYPE> type = AttrOfKey(name)) attributes.Set(*type, value);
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
    const script::Table row = rows.Sub(std::max(1.0, std::floor(level)));
    // Levels beyond the table use its last row, as in SoldierManager.
    info.attributes = Attributes(row ? row : rows.Sub(rows.Length()));
    ForEachStarRaise(table.Sub("feats"), static_cast<int>(star),
                     [&info](std::string_view name, double share) {
                         if (const std::optional<ATTR_TYPE> type = AttrOfKey(name))
                             info.attributes.Set(*type, RaiseByThousandths(info.attributes[*type], share));
                     });
    for (const script::Entry& entry : table.Sub("skills").Entries())
        if (const script::Table skill = FindUnlockedSkill(
                entry, [star](const script::Entry& form) { return form.key.Number() <= star; }))
            if (const SkillTmplPtr skillTmpl = GetSoldierSkillTmpl(static_cast<int>(skill.Int("skId"))))
                info.skills.push_back({.tmpl = skillTmpl, .level = skill.Number("skLv", 1)});
    return info;
}

MapTmplPtr ConfigTables::GetMapTemplate(int id) {
    return Get(maps_, id, keep_, [&]() -> MapTmplPtr {
        const script::Table table = Read("combatmap", id);
        return table ? std::make_shared<CombatMapTmpl>(table) : nullptr;
    });
}

}  // namespace battle
