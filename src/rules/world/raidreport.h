// Raids on castles: the defenders and the possible loot.
#pragma once
#include <array>
#include <vector>

#include "record/names/army.h"
#include "record/names/city.h"
#include "rules/economy/cost.h"
#include "rules/records/records.h"

PtrTo<record::raid> PlayerRaidRecord();  // record about raids on the player; null if there is none yet
// The post of a team that guards the wall of the player's castle. Null for other teams.
PtrTo<record::dsArmyteam> WallPostOf(const record::team& team);
int64_t WallProtectedUntil();  // server time until which the player's wall is protected

struct RaidReport {
    int64_t turretLevel = 0, army = 0;  // `army` is the defending "dsArmy", 0 if none
    CostList loot;                      // coin, wood, stone, iron, crystal
};
RaidReport RaidReportOf(const record::raidtarget& target);  // what spying on a "raidtarget" has revealed
RaidReport SpyReportOnPlayer();  // what spying on the player would reveal
double LargestLoot(const record::raidtarget& target);
double LootCapacity(int64_t team);  // the most that the team can carry of each currency
CostList SpyCost(const record::raidtarget& target);

// A defending team. The defence line consists of the turret's team three times, then the army's teams by
// place.
struct Defender {
    script::Value hero;                     // {tmplId, level, star}
    double capacity = 0;                    // soldiers per place
    std::array<script::Value, 5> troops{};  // nil for an empty place
    int64_t place = 0;                      // place in the army; 0 for the turret's team
};
Defender DefenderOf(const record::dsArmyteam& post);
std::vector<Defender> DefenceLine(const RaidReport& report);

constexpr int maximumRaidTeams = 3;  // teams that a lord can post on the castle's wall or send on a raid
bool CanDefend(const record::team& team);  // true if the team is idle or already defends
