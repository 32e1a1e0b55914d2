#include "app/views/combat/combatresources.h"

#include <set>

#include "base/files.h"
#include "battle/buff/effect.h"
#include "battle/field.h"
#include "config/skills.h"
#include "packages/resource/resource.h"

namespace {

constexpr const char *baseGroup = "CombatResGroup", *teamGroup = "CombatTeamRes";

// Collects resource names without duplicates. Skips missing files.
class ResourceCollector {
  public:
    void AddImage(const std::string& path, const char* ending = ".png") {
        Add(path, ending, RES_TYPE::IMAGE, path + ending);
    }
    void AddSheet(const std::string& path) {
        Add(path, ".spritesheet", RES_TYPE::SHEET, path + ".plist", path + ".pvr.ccz");
    }
    void AddSkeleton(const std::string& path) {
        Add(path, ".skeleton", RES_TYPE::SKELETON, path + "/skeleton.json", path + "/skeleton.png",
            path + "/skeleton.atlas");
    }
    void AddEffect(int id) {
        if (id > 0) AddSkeleton("skeleton/effect/" + std::to_string(id));
    }
    // Resources of a skill effect and of the effects that it triggers.
    void AddBuff(int id, battle::BuffGetter& getter) {
        if (!buffs_.insert(id).second) return;
        const battle::EffectTmplPtr effect = getter.GetEffectTmpl(id);
        if (!effect) return;
        const config::effectparams params = effect->table.Sub("params");
        AddEffect(static_cast<int>(params.triganima()));
        AddEffect(static_cast<int>(params.exitanima()));
        if (effect->type != static_cast<int>(battle::BUFFDEFINES::TRIGGER)) return;
        if (const battle::TriggerTmplPtr trigger =
                getter.GetTriggerTmpl(static_cast<int>(params.triggerid())))
            for (double next : trigger->table.Sub("effectlist").Numbers())
                AddBuff(static_cast<int>(next), getter);
    }
    void AddSkill(const battle::SkillTmpl& skill, battle::BuffGetter& getter) {
        AddEffect(skill.useeffect);
        AddEffect(skill.fieldeffect);
        for (int id : skill.bufflist) AddBuff(id, getter);
    }
    void MakeGroup(const char* group) { RES.config.createGroup(group, keys_, true); }
    bool Empty() const { return keys_.empty(); }
    // The collected resources as tags for a view's `require`.
    const std::vector<std::string>& Tags() const { return tags_; }

  private:
    void Add(const std::string& name, const char* kind, const char* type, const std::string& url,
             const std::string& textures = "", const std::string& atlas = "") {
        if (!base::TheFiles().Exists(url) || !names_.insert(name).second) return;
        RES.config.createCustomItem(name, type, url, textures, atlas);
        keys_.push_back(name);
        tags_.push_back(name + kind);
    }
    std::vector<std::string> keys_, tags_;
    std::set<std::string> names_;
    std::set<int> buffs_;
};

void ReleaseGroup(const char* group) {
    if (!RES.config.getGroupByName(group)) return;
    RES.unloadRes(group);
    RES.config.removeGroup(group);
}

ResourceCollector CollectBaseArt(const battle::CombatField& field) {
    ResourceCollector art;
    art.AddSheet("spritesheets/uicombat");
    art.AddSheet("spritesheets/common");
    for (const char* font : {"combat_crit_dmg", "combat_norm_dmg", "combat_norm_heal"})
        art.AddImage(std::string("font/") + font);
    const battle::CombatMapTmpl& map = *field.m_tMap->m_tConfig;
    const std::string background = std::to_string(map.bgimage);
    art.AddImage("combat/map/background/" + background, ".jpg");
    art.AddSkeleton("combat/map/effect/" + background);
    for (const auto& [hex, obstacle] : map.obstacles)
        if (obstacle.icon > 0) art.AddImage("combat/map/obstacle/" + std::to_string(obstacle.icon));
    for (const battle::ArmyPtr& army : {field.m_tAtkArmy, field.m_tDefArmy})
        for (const battle::TeamPtr& team : army->m_tTeamList)
            if (team->m_tHero)
                art.AddImage("icon/head/" + std::to_string(team->m_tHero->info.tmpl.Int("icon")));
    return art;
}

}  // namespace

std::vector<std::string> CombatResources::BaseResourceTags(const battle::CombatField& field) {
    return CollectBaseArt(field).Tags();
}

void CombatResources::LoadBase(const battle::CombatField& field) {
    ResourceCollector art = CollectBaseArt(field);
    ReleaseGroup(baseGroup);
    art.MakeGroup(baseGroup);
    RES.loadGroupSync(baseGroup);
}

void CombatResources::LoadTeams(const battle::CombatField& field, Kept<void()> done,
                                Kept<void(int, int)> progress) {
    ResourceCollector art;
    for (bool isDefend : {false, true}) {
        const battle::CombatTeam& team = *field.GetTeam(isDefend);
        for (const battle::SoldierPtr& soldier : team.m_tSoldiers) {
            art.AddSkeleton("skeleton/soldier/" + std::to_string(soldier->info.resid));
            art.AddImage("icon/head/" + std::to_string(soldier->info.resid));
            for (const battle::SkillPtr& skill : soldier->skills)
                art.AddSkill(*skill->m_tTmpl, *field.m_BuffGetter);
        }
        if (!team.m_tHero) continue;
        for (const battle::SkillPtr& skill : team.m_tHero->skills) {
            art.AddSkill(*skill->m_tTmpl, *field.m_BuffGetter);
            art.AddImage("icon/skill/" + std::to_string(skill->m_tTmpl->icon));
        }
    }
    ReleaseGroup(teamGroup);
    if (art.Empty()) return done();
    art.MakeGroup(teamGroup);
    RES.loadGroupProgress(teamGroup, std::move(progress),
                          [done = std::move(done)](const std::string&) { done(); });
}

void CombatResources::Unload() {
    ReleaseGroup(teamGroup);
    ReleaseGroup(baseGroup);
}
