// A soldier type as its screens pass it to one another, owned or not. Fields: `istmpl` (1: not owned),
// `raceId` (the list that it was created for), `keyId` (its position there), then the fields of the player's
// record and of the template.
#pragma once
#include "app/controls/tableviewutil.h"
#include "config/names/skills.h"
#include "config/names/soldiers.h"
#include "rules/army/soldiermanager.h"
#include "rules/economy/cost.h"

ListRows RaceEntries(int race);  // all types of this race, in the order of the list
script::Value MakeSoldierEntry(int64_t tmplId);

inline bool IsOwned(const script::Value& entry) { return entry["istmpl"].Int() != 1; }
config::soldiertype TemplateOf(const script::Value& entry);  // throws if there is no such template
void MarkSeen(const script::Value& entry);  // call this when the player has looked at a new type

// Soldiers of the type that aren't in a team. `ready`: at the type's current level; `former`:
// trained at another level.
struct Reserve {
    int64_t ready = 0, former = 0;
};
Reserve ReserveOf(const script::Value& entry);
bool HasNextLevel(const script::Value& entry);
bool HasNextStar(const script::Value& entry);
CostList NextLevelPrice(const script::Value& entry);  // price of the next level; can be empty
CostList NextStarPrice(const script::Value& entry);
// Whether the barracks allow this level or star.
bool IsLevelAllowed(int64_t level);
bool IsStarAllowed(int64_t star);
bool IsResetOpen();
// Shows the badges that unlock a type. A tap on the picture tells where to get them.
void ShowUnlockBadges(const config::soldiertype& tmpl, engine::Node& icon, engine::Text& amount);

// `alternatives`: a skill, or skills by the star from which they apply. Returns the one that applies at
// `star`, or null.
config::soldierskill SkillAt(const script::Table& alternatives, int64_t star);
// Skill that this star unlocks; empty for most stars.
config::skill SkillOfStar(const script::Value& entry, int64_t star);
