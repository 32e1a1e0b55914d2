// The art of a battle: what every round needs, and what the two teams of a round bring.
#pragma once
#include <functional>
#include <string>
#include <vector>

namespace battle {
class CombatField;
}

namespace CombatResources {
void LoadBase(const battle::CombatField& field);  // at once
std::vector<std::string> BaseNeeds(const battle::CombatField& field);  // the same as resource tags
// In the background, in place of the former ones. `progress` hears how many of all are there.
void LoadTeams(const battle::CombatField& field, std::function<void()> done,
               std::function<void(int loaded, int total)> progress = nullptr);
void Unload();
}  // namespace CombatResources
