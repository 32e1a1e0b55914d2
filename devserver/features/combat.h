// Fights that requests of other features begin. The server fights them itself, from its own records: the client shows them, says
// where soldiers stand and when the player has seen enough.
#pragma once
#include <cstdint>
#include <functional>
#include <vector>

#include "devserver/server.h"
#include "rules/economy/droptypes.h"

namespace dev {

struct Fight {
    int source = 1;              // CombatSource_..., and the rules × 256
    int map = 1;                 // board
    std::string place = {};      // its name, for who hears of the end later
    std::vector<int64_t> teams;  // of "config/combatteam/"
    double seconds = 0;          // a round; 0: as on the lands
    int64_t seed = 0;            // 0: by lot
    int64_t action = 0;          // action points that it costs
    int64_t heroExp = 0, playerExp = 0;                     // of a victory
    std::function<DropList(Lord&)> won = nullptr;           // what follows from it; the rewards are given then
    std::function<void(Lord&)> lost = nullptr;              // or was given up
};
// The player chooses his teams for it. One that he had not ended is given up.
void StartFight(Lord& lord, const Fight& fight);

// Before the server ends: what is decided counts, as if its lord had come back, and what isn't has cost nothing.
void SettleFights(Realm& realm);

// Against those who guard a place or a stage of it: a row of "worldmap/monster".
Fight AgainstGuards(const script::Table& building, int64_t monsterId);

// Of an arena or a tower, with soldiers that are only lent: no losses, no experience. The client has set it up already; it gets the
// seed.
std::vector<int64_t> NamedTeams(Lord& lord, const TqrNetMsg& request);  // his own, each once
std::vector<script::Table> LentTeams(Lord& lord, const TqrNetMsg& request);  // those that it names
int64_t StartLentFight(Lord& lord, const Fight& fight, const std::vector<script::Table>& own,
                       const std::vector<script::Table>& enemies = {});  // else the fight's teams

}  // namespace dev
