// Fights that requests of other features begin. The server fights them itself, from its own records. The
// client shows them, chooses where the soldiers start and reports when the player has finished watching.
#pragma once
#include <cstdint>
#include <functional>
#include <vector>

#include "devserver/server.h"
#include "rules/economy/droptypes.h"

namespace dev {

// Throws unless these are the lord's own teams, each named once.
void RequireOwnTeams(Lord& lord, const std::vector<int64_t>& ids);

struct Fight {
    int source = 1;  // one of the constants CombatSource_..., plus 256 times one of battle::RULES
    int map = 1;  // id of the battlefield
    // The place's name, for the message to a player who was away when the fight ended.
    std::string place = {};
    std::vector<int64_t> teams;  // enemies: rows of "config/combatteam/"
    double seconds = 0;  // length of a round; 0: the default, Combat_RoundTime
    int64_t seed = 0;  // 0: random
    int64_t action = 0;  // the fight's price in action points
    int64_t heroExp = 0, playerExp = 0;  // experience for a victory
    // Called after a victory; returns the rewards, which are then given.
    std::function<DropList(Lord&)> won = nullptr;
    std::function<void(Lord&)> lost = nullptr;  // called after a defeat, or if the player gives up
};
// Lets the player choose teams for the fight. An earlier fight that hasn't ended is given up.
void StartFight(Lord& lord, const Fight& fight);

// Call this before the server ends. Decided fights are settled as if their lord had come back. Other fights
// are cancelled and refunded.
void SettleFights(Realm& realm);

// A fight against the guards of a place or of one of its stages. `monsterId` is a row of "worldmap/monster".
Fight FightAgainstGuards(const script::Table& building, int64_t monsterId);

// Functions for fights with lent soldiers, in the arena or a tower: there are no losses and no experience.
// The client sets up the fight itself and needs the seed.
std::vector<script::Table> LendSoldiers(Lord& lord, const std::vector<int64_t>& teamIds);
int64_t StartLentFight(Lord& lord, const Fight& fight, const std::vector<script::Table>& own,
                       const std::vector<script::Table>& enemies = {});  // by default the teams in `fight`

}  // namespace dev
