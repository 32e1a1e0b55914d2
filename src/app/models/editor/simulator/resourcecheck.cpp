#include "app/models/editor/simulator/resourcecheck.h"

#include <set>

#include "app/models/editor/simulator/worktemplates.h"
#include "base/files.h"
#include "base/log.h"
#include "config/heroes.h"
#include "config/skills.h"
#include "engine/skeletondata.h"
#include "packages/resource/resource.h"
#include "rules/army/buffmanager.h"
#include "rules/army/combatmapmgr.h"
#include "rules/army/skillmanager.h"
#include "rules/army/soldiermanager.h"
#include "rules/hero/heromanager.h"

using script::Table;

namespace {

class ArtList {
  public:
    std::vector<ResItem> items;

    void AddImage(const std::string& name, const char* ending = ".png") {
        Add(name, RES_TYPE::IMAGE, name + ending);
    }
    void AddSheet(const std::string& name) { Add(name, RES_TYPE::SHEET, name + ".plist", name + ".pvr.ccz"); }
    void AddSkeleton(const std::string& name) {
        Add(name, RES_TYPE::SKELETON, name + "/skeleton.json", name + "/skeleton.png",
            name + "/skeleton.atlas");
    }
    void AddEffect(int64_t id) {
        if (id > 0) AddSkeleton("skeleton/effect/" + std::to_string(id));
    }

  private:
    std::set<std::string> names_;
    void Add(const std::string& name, const char* type, const std::string& url,
             const std::string& textures = "", const std::string& atlas = "") {
        if (names_.insert(name).second)
            items.push_back(RES.config.createCustomItem(name, type, url, textures, atlas));
    }
};

void AddSkill(ArtList& art, const Table& skill) {
    art.AddEffect(skill.Int("useeffect"));
    art.AddEffect(skill.Int("fieldeffect"));
    if (skill.Int("icon") > 0) art.AddImage("icon/skill/" + skill.Text("icon"));
}

void AddHero(ArtList& art, const config::hero& hero) {
    art.AddImage("icon/head/" + hero.icon());
    auto talentIcon = [&](int64_t skill) {
        art.AddImage("icon/skill/" + Skills().GetSkillTmpl(skill).icon() + "b");
    };
    for (const config::talentplace& talent : hero.talent().Rows()) {
        if (talent.Has("skill")) talentIcon(talent.skill());
        if (!talent.Has("skillGrp")) continue;
        const auto group = ConfigList<config::talentdraw>(talent.skillGrp());
        if (!group)
            throw script::Error(
                base::Format("hero %d talent grp %d not exist", hero.tmplid(), talent.skillGrp()));
        for (const config::talentdraw& choice : group.Rows()) talentIcon(choice.skillId());
    }
}

void AddMap(ArtList& art, const battle::CombatMapTmpl& map) {
    std::string ground = std::to_string(map.bgimage);
    art.AddImage("combat/map/background/" + ground, ".jpg");
    if (base::TheFiles().Exists("combat/map/effect/" + ground + "/skeleton.json"))
        art.AddSkeleton("combat/map/effect/" + ground);
    for (const auto& [hex, obstacle] : map.obstacles)
        if (obstacle.icon > 0) art.AddImage("combat/map/obstacle/" + std::to_string(obstacle.icon));
}

// Returns the error, or nothing. The files are read here, because the game itself ignores broken art.
std::string FindLoadError(const ResItem& item) {
    if (!base::TheFiles().Exists(item.url)) return "there is no " + item.url;
    try {
        if (item.type == RES_TYPE::IMAGE) engine::ReadPixels(item.url);
        if (item.type == RES_TYPE::SKELETON)
            for (const std::string& sheet :
                 engine::SkeletonData::ReadPath(base::TheFiles().FullPath(item.url), item.url).sheets)
                engine::ReadPixels(sheet);
        RES.loadRes(item.name);
        return {};
    } catch (const std::exception& error) {
        return error.what();
    }
}

}  // namespace

LongTask CheckCombatResources(std::function<void(const std::string&)> show) {
    show("start check res ......");
    co_await Pause();
    ArtList art;
    for (int64_t id : WorkTemplateIds("buff/effects")) {
        printInfo("load  effect tmplId %d", id);
        auto effect = GetManager<BuffManager>().GetBuffEffectTmpl(static_cast<int>(id));
        const config::effectparams params = effect ? effect->table.Sub("params") : nullptr;
        art.AddEffect(params.triganima());
        art.AddEffect(params.exitanima());
        co_await Pause();
    }
    for (int64_t id : WorkTemplateIds("soldiers")) {
        std::string resid = Soldiers().GetSoldierTemplate(id).resid();
        art.AddSkeleton("skeleton/soldier/" + resid);
        art.AddImage("icon/head/" + resid);
    }
    for (int64_t id : WorkTemplateIds("skills")) AddSkill(art, Skills().GetSkillTmpl(id));
    for (int64_t id : WorkTemplateIds("heros")) AddHero(art, Heroes().GetHeroTemplate(id));
    art.AddSheet("spritesheets/uicombat");
    art.AddSheet("spritesheets/common");
    // These fonts are optional: without them the game draws the numbers of a fight itself.
    for (const char* characters : {"font/combat_crit_dmg", "font/combat_norm_dmg", "font/combat_norm_heal"})
        if (const std::string name = characters;
            base::TheFiles().Exists(name + ".fnt") || base::TheFiles().Exists(name + ".png"))
            art.AddImage(name);
    for (int64_t id : WorkTemplateIds("combatmap"))
        if (battle::MapTmplPtr map = CombatMaps().GetMapTemplate(static_cast<int>(id))) AddMap(art, *map);

    std::string errors, line(40, '-');
    for (const ResItem& item : art.items) {
        std::string error = FindLoadError(item);
        co_await Pause();
        if (error.empty()) continue;
        printInfo("%s\ncheck res.ERROR: %s\n%s", line, error, line);
        errors += (errors.empty() ? "" : "\n") + error;
    }
    show(errors.empty() ? "check res succ!!!" : "check res find error!!!\n" + errors);
}
