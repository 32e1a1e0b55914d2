// A soldier type as its screens hand it around, owned or not. Fields: `istmpl` (1: not owned), `raceId` (the
// list it was made for), `keyId` (its place there), then those of the player's record and of the template.
#pragma once
#include "app/controls/tableviewutil.h"
#include "rules/army/soldiermanager.h"
#include "rules/economy/cost.h"

ListRows RaceEntries(int race);  // in the order of the list
script::Value TypeEntry(int64_t tmplId);

inline bool IsOwned(const script::Value& entry) { return entry["istmpl"].Int() != 1; }
script::Table TemplateOf(const script::Value& entry);  // throws when the game has none
void MarkSeen(const script::Value& entry);             // the player has looked at a new type

// Soldiers of the type that stand in no team: at its level, and trained when it had another one.
struct Reserve {
    int64_t ready = 0, former = 0;
};
Reserve ReserveOf(const script::Value& entry);
bool HasNextLevel(const script::Value& entry);
bool HasNextStar(const script::Value& entry);
CostList LevelPrice(const script::Value& entry);  // of the next level; it may cost nothing
CostList StarPrice(const script::Value& entry);
// What the barracks allow.
bool AllowsLevel(int64_t level);
bool AllowsStar(int64_t star);
bool IsResetOpen();
// The badges that unlock a type. A tap on their picture tells where they come from.
void ShowBadges(const script::Table& tmpl, engine::Node& icon, engine::Text& amount);

// Of the alternatives at a star the one for the most stars that the type has; none when it has too few for
// any.
script::Table SkillAt(const script::Table& alternatives, int64_t star);
script::Table SkillOfStar(const script::Value& entry, int64_t star);  // that this star opens; none for most
