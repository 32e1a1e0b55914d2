// What the damage of a soldier's strike and of a counter attack have in common.
#pragma once
#include "battle/buff/owner.h"

namespace battle {

struct BaseDamage {
    double attack, defence;
    double size;       // how many soldiers the attacker strikes like
    double low, high;  // the range for that size and the units' strengths
    double base;       // what was drawn from it
};
BaseDamage RollBaseDamage(CombatSoldier& attacker, CombatSoldier& target);

// Sets and clears the roles and the links to the opponent.
void BeginStrike(BuffOwner& attacker, BuffOwner& target);
void EndStrike(BuffOwner& attacker, BuffOwner& target);

struct Critical {
    double chance, times;
};
Critical CriticalChance(const BuffOwner& attacker, const BuffOwner& target);

// The nearest whole number, 1 at least; an amount that is no number counts as the least one.
double WholeDamage(const BuffOwner& unit, double amount);

// Hex distance of two stacks; nothing when one stands on no tile.
std::optional<int> Distance(const CombatSoldier& a, const CombatSoldier& b);

}  // namespace battle
