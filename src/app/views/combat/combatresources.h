// Loads the art of a battle: the art for all rounds, and that of the two teams of a round.
#pragma once
#include <string>
#include <vector>

#include "base/kept.h"

namespace battle {
class CombatField;
}

namespace CombatResources {
void LoadBase(const battle::CombatField& field);  // synchronous
std::vector<std::string> BaseResourceTags(const battle::CombatField& field);  // tags of what LoadBase loads
// Loads the teams' art in the background and replaces that of the previous teams.
void LoadTeams(const battle::CombatField& field, Kept<void()> done,
               Kept<void(int loaded, int total)> progress = nullptr);
void Unload();
}  // namespace CombatResources
