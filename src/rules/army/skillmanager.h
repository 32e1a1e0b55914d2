// Skill templates, and what the academy knows of the player's skills.
#pragma once
#include <map>
#include <string>

#include "rules/records/records.h"
#include "rules/tables/config.h"

class SkillManager final : public ManagerBase {
  public:
    void init() override;

    script::Table GetSkillTmpl(int64_t id);  // with its formulas compiled; a missing one is reported
    std::string GetSchoolName(int64_t school);

    // What dismissing a hero of this quality and star gives back; no table without such a row.
    script::Table GetHeroSkillExpTmpl(int64_t quality, int64_t star);
    // Percent that sacrificing a hero adds to the research of a skill.
    int64_t GetHeroSkillResearch(int64_t skillId, int64_t heroTmplId);

    RecordList GetAvailableHeroSkill();                      // researched
    RecordList GetResearchHeroSkill();                       // under way, the furthest first
    int64_t GetHeroNewSkill(int64_t heroId);                 // learned but new to the academy; 0: none
    bool IsHeroLearnSkill(int64_t heroId, int64_t skillId);  // or one of its group

    const script::Methods* ScriptMethods() const override;

  private:
    using Rows = std::map<std::pair<int64_t, int64_t>, script::Table>;
    Rows exp_, research_;
};

inline SkillManager& Skills() { return GetManager<SkillManager>(); }
