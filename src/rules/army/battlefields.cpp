#include "rules/army/battlefields.h"

#include "config/heroes.h"
#include "config/skills.h"
#include "rules/army/buffmanager.h"
#include "rules/army/combatmapmgr.h"
#include "rules/army/skillmanager.h"
#include "rules/army/soldiermanager.h"
#include "rules/hero/heromanager.h"
#include "rules/tables/settings.h"
#include "script/deepcopy.h"

BattleFields& BattleFields::Instance() {
    static auto* battles = new BattleFields;
    return *battles;
}

FieldPtr BattleFields::NewField(battle::FightSetup setup) {
    if (!setup.buffs) setup.buffs = GetManager<BuffManager>().GetBuffGetter();
    if (!setup.tables) setup.tables = tables_;
    auto made = std::make_shared<battle::CombatField>(setup);
    made->GetLog()->debug = static_cast<int>(Setting("DEBUG").Number());
    made->GetLog()->editor = IsEditor();
    return made;
}

std::vector<battle::TeamInfoPtr> BattleFields::Read(const TeamInfoList& teams) {
    std::vector<battle::TeamInfoPtr> read;
    for (const script::Table& team : teams) read.push_back(battle::ReadTeamInfo(team, *tables_));
    return read;
}

namespace {

// Replaces a template's id by the template. Does nothing if it is already a table.
template <class Lookup>
void ResolveTemplate(script::Table& holder, const Lookup& lookup) {
    const script::Value tmpl = holder["template"];
    if (tmpl.type() == script::Type::Number) holder.Set("template", lookup(tmpl.Int()));
}

void ResolveSkillTemplates(script::Table& holder) {
    if (!holder.Sub("skills")) holder.Set("skills", script::Table::New());
    const script::Table skills = holder.Sub("skills");
    for (int i = 1; i <= skills.Length(); ++i) {
        script::Table skill = skills.Sub(i);
        ResolveTemplate(skill, [](int64_t id) { return Skills().GetSkillTmpl(id); });
    }
}

script::Value ReplaceTemplatesByIds(const script::Value& value) {
    const script::Table table = value.AsTable();
    if (!table) return value;
    script::Table copy = script::Table::New();
    for (const auto& [key, field] : table.Entries())
        if (key.type() == script::Type::Number)
            copy.Set(key.Number(), ReplaceTemplatesByIds(field));
        else if (const script::Table tmpl = field.AsTable(); tmpl && key.RawText() == "template")
            copy.Set("template", tmpl.Has("tmplid") ? tmpl["tmplid"] : tmpl["id"]);
        else
            copy.Set(key.RawText(), ReplaceTemplatesByIds(field));
    return copy;
}

}  // namespace

script::Table BattleFields::TeamInfoForSaving(const script::Table& team) {
    return ReplaceTemplatesByIds(team).AsTable();
}

script::Table BattleFields::BuildTeamInfo(const script::Table& stored, bool inPlace) {
    script::Table team = inPlace ? stored : script::DeepCopy(stored).AsTable();
    if (script::Table hero = team.Sub("heroInfo")) {
        ResolveTemplate(hero, [](int64_t id) { return Heroes().GetHeroTemplate(id); });
        ResolveSkillTemplates(hero);
    }
    const script::Table soldiers = team.Sub("soldiers"), weapons = team.Sub("weapons");
    for (int i = 1; i <= soldiers.Length(); ++i) {
        script::Table info = soldiers.Sub(i).Sub("info");
        if (!info) continue;
        ResolveTemplate(info, [](int64_t id) { return Soldiers().GetSoldierTemplate(id); });
        ResolveSkillTemplates(info);
    }
    for (int i = 1; i <= weapons.Length(); ++i) {
        script::Table weapon = weapons.Sub(i);
        ResolveSkillTemplates(weapon);
    }
    return team;
}

battle::FightSetup BattleFields::ReadCamera(const script::Table& camera) {
    const auto army = [&](const char* key) {
        TeamInfoList teams;
        const script::Table list = camera.Sub(key);
        for (int i = 1; i <= list.Length(); ++i) teams.push_back(BuildTeamInfo(list.Sub(i)));
        return Read(teams);
    };
    battle::FightSetup setup{.map = CombatMaps().GetMapTemplate(static_cast<int>(camera.Int("fieldId"))),
                             .seed = static_cast<uint32_t>(camera.Int("seed")),
                             .maxTime = camera.Number("maxTime"),
                             .protect = static_cast<int>(camera.Int("protect")),
                             .attack = army("atkTeam"),
                             .defence = army("defTeam"),
                             .reward = script::Table::New({{"playerExp", camera["playerExp"]},
                                                           {"exp", camera["exp"]},
                                                           {"drops", camera["drops"]},
                                                           {"isDefence", camera["isDefence"]}})};
    setup.SetPackedSource(static_cast<int>(camera.Int("source")));
    const script::Table rounds = camera.Sub("roundInitPos");
    for (int i = 1; i <= rounds.Length(); ++i) {
        std::vector<int>& slots = setup.startSlots.emplace_back();
        for (double slot : rounds.Sub(i).Numbers()) slots.push_back(static_cast<int>(slot));
    }
    return setup;
}
