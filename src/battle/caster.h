// Heroes and weapons try their skills in turn at fixed times.
#pragma once
#include <vector>

#include "battle/skill.h"
#include "battle/teaminfo.h"
#include "battle/timer.h"

namespace battle {

class Caster {
  public:
    Caster(BuffOwner& owner, std::vector<SkillPtr>& skills) : m_owner(owner), m_skills(skills) {}
    void Start();  // the fighting phase begins
    void Stop();

  private:
    void TrySkills();

    BuffOwner& m_owner;
    std::vector<SkillPtr>& m_skills;
    TinyTimer m_timer;
};

// Creates every skill of a list that a hero or weapon sets up itself.
void InitCasterSkills(BuffOwner& owner, const std::vector<SkillEntry>& entries,
                      std::vector<SkillPtr>& skills);

}  // namespace battle
