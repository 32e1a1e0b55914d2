// The player's heroes: templates, attributes, skills, stars and training. The heroes themselves are "hero"
// records.
#pragma once
#include <map>
#include <vector>

#include "config/names/heroes.h"
#include "config/names/lands.h"
#include "config/names/skills.h"
#include "record/names/army.h"
#include "rules/economy/cost.h"
#include "rules/hero/herogrowth.h"
#include "rules/records/cached.h"
#include "rules/records/records.h"
#include "rules/tables/attributemap.h"
#include "rules/tables/config.h"

class HeroManager final : public ManagerBase {
  public:
    static constexpr double STRENGTH = heroGrowth[0].factor, CONSTITUTION = heroGrowth[1].factor,
                            INTELLIGENCE = heroGrowth[2].factor, LEADERSHIP = heroGrowth[3].factor;
    static constexpr int MAX_HERO = 100;

    void init() override;

    config::hero GetHeroTemplate(int64_t tmplId);
    // `heroId` 0 stands for a hero without a record. Without extras, only template, level, star and the
    // template's talents count.
    AttributeMap GetHeroAttrs(int64_t heroId, int64_t tmplId, int star, int level, bool withExtras = true);
    using AdjustAttrs = std::function<void(AttributeMap& values, AttributeMap& percent)>;
    // For a hypothetical hero. `adjust` can change the values before the percentages are applied.
    AttributeMap GetHeroAttrs(int64_t tmplId, int star, int level, const AdjustAttrs& adjust);
    int GetTalentLv(int64_t quality, int star);
    script::Value GetLevelMaxExp(int64_t quality, int64_t level);  // nil at the highest level
    int GetLevelMax(int64_t quality);
    PtrsTo<record::hero> GetHeroList();
    void SortHeroAry(PtrsTo<record::hero>& heroes);
    struct Soul {
        int64_t tmplId;
        double sort;
        operator script::Value() const { return script::Table::New({{"tmplId", tmplId}, {"sort", sort}}); }
    };
    std::vector<Soul> GetHeroSoulList();
    bool HasSoulsFor(int64_t tmplId);  // true if the player has enough souls to summon the hero
    bool HaveHeroNew();
    ConfigTable<config::experienceitem> ExperienceItemRows();  // items that give experience

    // Attributes that the lord has learned at schools on the world maps.
    double GetPlayerAttr(const std::string& name);
    bool HasVisitAttrSchool(int64_t id);
    config::school GetSchoolAttrTmpl(int64_t id);

    // Skills
    config::skillplace GetSkillPosOpenTmpl(int64_t quality, int64_t pos);
    config::skillplace GetSkillPosStarOpenTmpl(int64_t quality, int64_t star);
    config::skilllevel GetSkillUpgradeTmpl(int64_t quality, int64_t level);
    config::exclusiveskilllevel GetExSkillUpgradeTmpl(int64_t quality, int64_t level);
    // The rows of all upgrades up to this level.
    std::vector<config::skilllevel> SkillUpgradesTo(int64_t quality, int64_t level);
    std::vector<config::exclusiveskilllevel> ExSkillUpgradesTo(int64_t quality, int64_t level);
    bool CheckSkillUpgradeCost(const config::skill& skill, int64_t level);
    CostList GetSkillUpgradeCost(const config::skill& skill, int64_t level);
    CostList GetSkillUpgradeRevertCost(const config::skill& skill, int64_t level);
    double GetHeroSkillExLevel(int64_t skillId, int64_t heroTmplId, int star, int64_t heroId = 0);
    struct Match {
        bool matched;      // the hero has the talent that matches the skill
        std::string name;  // name of the matching talent
        int64_t type;      // type of the skill
        operator script::Results() const { return {matched ? 1 : 0, name, type}; }
    };
    Match GetHeroSkillHasMatch(int64_t skillId, int64_t heroTmplId, int star, int64_t heroId = 0);
    bool CanHeroUpgradeSkill(const PtrTo<record::hero>& hero);

    // Stars
    config::herostar GetStarUpgradeTmpl(int64_t quality, int64_t star);
    script::Value GetMaxStar(int64_t quality);
    bool CanHeroUpgradeStar(const PtrTo<record::hero>& hero);

    // Training
    config::herotraining GetTrainTmpl(int64_t level = -1);  // -1: current level of the drill ground
    int64_t GetHallLvByTrainQueue(int64_t amount);
    int64_t GetTrainCrashTimes();
    config::trainingspeedup GetTrainCrashTmpl(int64_t times);
    bool IsTrainCrashFree();  // true if the next crash training of today is free

    // Red dots
    bool HaveHeroCanUpStar();
    bool HaveHeroCanUpSkill();
    bool HaveHeroCanTrain();

    const script::Methods* ScriptMethods() const override;

  private:
    // By quality and level, slot or star.
    using Rows = std::map<std::pair<int64_t, int64_t>, script::Table>;
    AttributeMap HeroAttrs(int64_t heroId, int64_t tmplId, int star, int level, bool withExtras,
                           const AdjustAttrs& adjust);
    config::herostar GrowthAtStar(int64_t quality, int64_t star) const;
    bool CanAnyTeamHero(bool (HeroManager::*test)(const PtrTo<record::hero>&));

    Rows slots_, slotsByStar_, stars_, skillLevels_, exSkillLevels_;
    std::map<int64_t, int64_t> maxStar_;
    Cached<bool> starDot_, skillDot_;
};

inline HeroManager& Heroes() { return GetManager<HeroManager>(); }
