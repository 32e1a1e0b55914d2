// Common part of heroes and siege weapons: they try their skills in order at a fixed interval.
#pragma once
#include <vector>

#include "battle/skill.h"
#include "battle/teaminfo.h"
#include "battle/timer.h"

namespace battle {

class Caster {
  public:
    Caster(BuffOwner& owner, std::vector<SkillPtr>& skills) : m_owner(owner), m_skills(skills) {}
    void Reset();  // for a new round
    void InitSkills(const std::vector<SkillEntry>& entries);
    void Start();  // called when the fighting phase begins
    void Stop();

  private:
    void TrySkills();

    BuffOwner& m_owner;
    std::vector<SkillPtr>& m_skills;
    TinyTimer m_timer;
};

}  // namespace battle
