// Skill templates, and the skills that the player's academy has researched.
#pragma once
#include <map>
#include <string>

#include "config/names/heroes.h"
#include "config/names/skills.h"
#include "record/names/army.h"
#include "rules/records/records.h"
#include "rules/tables/config.h"

class SkillManager final : public ManagerBase {
  public:
    void init() override;

    config::skill GetSkillTmpl(int64_t id);  // a missing template is reported
    std::string GetSchoolName(int64_t school);

    // The refund for dismissing a hero of this quality and star; null if the table has no such row.
    config::herodismissal GetHeroSkillExpTmpl(int64_t quality, int64_t star);
    // Research progress of a skill from sacrificing this hero, in percent.
    int64_t GetHeroSkillResearch(int64_t skillId, int64_t heroTmplId);

    PtrsTo<record::skill> GetAvailableHeroSkill();  // fully researched skills
    PtrsTo<record::skill> GetResearchHeroSkill();  // skills being researched, most advanced first
    int64_t GetHeroNewSkill(int64_t heroId);  // a skill that the academy doesn't know yet; 0 if none
    bool IsHeroLearnSkill(int64_t heroId, int64_t skillId);  // also true for another skill of the same group

    const script::Methods* ScriptMethods() const override;

  private:
    std::map<std::pair<int64_t, int64_t>, script::Table> exp_;
    std::map<std::pair<int64_t, int64_t>, int64_t> research_;
};

inline SkillManager& Skills() { return GetManager<SkillManager>(); }
