#pragma once

namespace battle {

class BuffOwner;
class CombatSkill;

// The damage of a counter attack by the skill's owner; `times`: extra rate in ten-thousandths, earned with
// the attack. False when one of the two is no soldier stack.
bool CounterAtk(CombatSkill& skill, BuffOwner& target, double times);

}  // namespace battle
