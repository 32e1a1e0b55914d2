// Selects the targets of a skill.
#pragma once
#include <vector>

namespace battle {

class BuffOwner;
class CombatSkill;

struct SkillTargets {
    std::vector<BuffOwner*> list;  // alive; the main target is the first
    BuffOwner* Main() const { return list.empty() ? nullptr : list.front(); }
};

SkillTargets SelectTargets(const CombatSkill& skill);

}  // namespace battle
