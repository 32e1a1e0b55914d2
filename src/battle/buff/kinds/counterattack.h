#pragma once

namespace battle {

class BuffOwner;
class CombatSkill;

// Deals the damage of a counter attack by the skill's owner. `times` is an extra rate in ten-thousandths,
// which was set when the owner was hit. Returns false when either unit isn't a soldier stack.
bool CounterAtk(CombatSkill& skill, BuffOwner& target, double times);

}  // namespace battle
