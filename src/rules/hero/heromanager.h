// The player's heroes: templates, attributes, skills, stars and training. Heroes themselves are records.
#pragma once
#include <map>
#include <vector>

#include "battle/growth.h"
#include "rules/economy/cost.h"
#include "rules/records/kept.h"
#include "rules/records/records.h"
#include "rules/tables/attributemap.h"
#include "rules/tables/config.h"

class HeroManager final : public ManagerBase {
  public:
    static constexpr double STRENGTH = battle::heroGrowth[0].factor,
                            CONSTITUTION = battle::heroGrowth[1].factor,
                            INTELLIGENCE = battle::heroGrowth[2].factor,
                            LEADERSHIP = battle::heroGrowth[3].factor;
    static constexpr int MAX_HERO = 100;

    void init() override;

    script::Table GetHeroTemplate(int64_t tmplId);
    // heroId 0: a template's hero. Without extras only template, star and the template's talents count.
    AttributeMap GetHeroAttrs(int64_t heroId, int64_t tmplId, int star, int level, bool withExtras = true);
    // Of an invented hero. `adjust` changes the values before the shares, in percent, are added.
    using AdjustAttrs = std::function<void(AttributeMap& values, AttributeMap& percent)>;
    AttributeMap GetHeroAttrs(int64_t tmplId, int star, int level, const AdjustAttrs& adjust);
    int GetTalentLv(int64_t quality, int star);
    script::Value GetLevelMaxExp(int64_t quality, int64_t level);  // nil at the top level
    int GetLevelMax(int64_t quality);
    RecordList GetHeroList();
    void SortHeroAry(RecordList& heroes);
    struct Soul {
        int64_t tmplId;
        double sort;
        operator script::Value() const { return script::Table::New({{"tmplId", tmplId}, {"sort", sort}}); }
    };
    std::vector<Soul> GetHeroSoulList();
    bool HasSoulsFor(int64_t tmplId);  // enough to call him
    bool HaveHeroNew();
    script::Table HeroExpAddItem() { return Config("hero/heroaddexp"); }

    // What the lord learned at schools of the world map.
    double GetPlayerAttr(const std::string& name);
    bool HasVisitAttrSchool(int64_t id);
    script::Table GetSchoolAttrTmpl(int64_t id) { return Config("worldmap/attrschool", id); }

    // Skills
    script::Table GetSkillPosOpenTmpl(int64_t quality, int64_t pos);
    script::Table GetSkillPosStarOpenTmpl(int64_t quality, int64_t star);
    script::Table GetSkillUpgradeTmpl(int64_t quality, int64_t level);
    script::Table GetExSkillUpgradeTmpl(int64_t quality, int64_t level);
    // The rows of all steps that lead to this level.
    std::vector<script::Table> SkillUpgradesTo(int64_t quality, int64_t level);
    std::vector<script::Table> ExSkillUpgradesTo(int64_t quality, int64_t level);
    bool CheckSkillUpgradeCost(const script::Table& skill, int64_t level, bool showHint = false);
    CostList GetSkillUpgradeCost(const script::Table& skill, int64_t level);
    CostList GetSkillUpgradeRevertCost(const script::Table& skill, int64_t level);
    double GetHeroSkillExLevel(int64_t skillId, int64_t heroTmplId, int star, int64_t heroId = 0);
    struct Match {
        bool matched;      // the hero has the talent that goes with the skill
        std::string name;  // that talent's name
        int64_t type;      // the skill's kind
        operator script::Results() const { return {matched ? 1 : 0, name, type}; }
    };
    Match GetHeroSkillHasMatch(int64_t skillId, int64_t heroTmplId, int star, int64_t heroId = 0);
    bool CanHeroUpgradeSkill(const RecordPtr& hero);

    // Stars
    script::Table GetStarUpgradeTmpl(int64_t quality, int64_t star);
    script::Value GetMaxStar(int64_t quality);
    bool CanHeroUpgradeStar(const RecordPtr& hero);

    // Training
    script::Table GetTrainTmpl(int64_t level = -1);  // -1: the drill ground's level
    int64_t GetHallLvByTrainQueue(int64_t amount);
    int64_t GetTrainCrashTimes();
    script::Table GetTrainCrashTmpl(int64_t times);
    bool IsTrainCrashFree();  // the next of today

    // Red dots
    bool HaveHeroCanUpStar();
    bool HaveHeroCanUpSkill();
    bool HaveHeroCanTrain();

    const script::Methods* ScriptMethods() const override;

  private:
    using Rows = std::map<std::pair<int64_t, int64_t>, script::Table>;  // by quality and level, slot or star
    AttributeMap HeroAttrs(int64_t heroId, int64_t tmplId, int star, int level, bool withExtras,
                           const AdjustAttrs& adjust);
    script::Table GrowthAtStar(int64_t quality, int64_t star) const;
    bool CanTeamHero(bool (HeroManager::*test)(const RecordPtr&));

    Rows slots_, slotsByStar_, stars_, skillLevels_, exSkillLevels_;
    std::map<int64_t, int64_t> maxStar_;
    Kept<bool> starDot_, skillDot_;
};

inline HeroManager& Heroes() { return GetManager<HeroManager>(); }
