// Functions that the damage of soldiers' strikes and of counter attacks share.
#pragma once
#include "battle/buff/owner.h"

namespace battle {

struct BaseDamage {
    double attack, defence;
    double size;       // effective number of attacking soldiers
    double low, high;  // damage range for that number and both units' strengths
    double base;       // random value from that range
};
BaseDamage RollBaseDamage(CombatSoldier& attacker, CombatSoldier& target);

// Set and clear both units' roles and their links to each other.
void BeginStrike(BuffOwner& attacker, BuffOwner& target);
void EndStrike(BuffOwner& attacker, BuffOwner& target);

struct Critical {
    double chance, times;
};
Critical CriticalChance(const BuffOwner& attacker, const BuffOwner& target);

// Rounds to the nearest whole number, at least 1. Returns 1 for an amount that isn't finite.
double RoundToWholeDamage(const BuffOwner& unit, double amount);

// Hex distance of two stacks. Returns no value when one of them isn't on a tile.
std::optional<int> Distance(const CombatSoldier& a, const CombatSoldier& b);

}  // namespace battle
