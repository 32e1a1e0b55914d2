// Raids on castles: who defends one, and what could be taken from it.
#pragma once
#include <array>
#include <vector>

#include "rules/economy/cost.h"
#include "rules/records/records.h"

RecordPtr OwnRaid();       // of raids on the player; null until there is one
RecordPtr PostOf(const Record& team);  // on his wall, a "dsArmyteam"; null: it is elsewhere
int64_t ProtectedUntil();  // the player's wall, by server time

struct RaidReport {
    int64_t turretLevel = 0, army = 0;  // army: the "dsArmy" that defends, 0 for none
    CostList loot;                      // coin, wood, stone, iron, crystal
};
RaidReport ReportOf(const Record& target);  // of a "raidtarget", as it was spied out
RaidReport OwnReport();                     // what a raider would find here
double LargestLoot(const Record& target);
double CarriedBy(int64_t team);  // of each currency
CostList SpyCost(const Record& target);

// The turret's team three times, then the army's teams by their places.
struct Defender {
    script::Value hero;                     // {tmplId, level, star}
    double capacity = 0;                    // soldiers at each place
    std::array<script::Value, 5> troops{};  // nil: nobody
    int64_t place = 0;                      // in the army; 0 for the turret's
};
Defender DefenderOf(const Record& post);  // a "dsArmyteam"
std::vector<Defender> DefenceLine(const RaidReport& report);

constexpr int ownDefenders = 3;      // teams that a lord may post on his wall, or send on a raid
bool CanDefend(const Record& team);  // idle, or defending already
