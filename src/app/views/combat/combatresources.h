// The art of a battle: what every round needs, and what the two teams of a round bring.
#pragma once
#include <functional>

namespace battle {
class CombatField;
}

namespace CombatResources {
void LoadBase(const battle::CombatField& field);  // at once
void LoadTeams(const battle::CombatField& field, std::function<void()> done);  // in the background, in place of the former ones
void Unload();
}  // namespace CombatResources
