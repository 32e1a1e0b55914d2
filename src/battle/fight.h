// Whole battles at once, without a display or a server.
#pragma once
#include <functional>

#include "battle/field.h"

namespace battle {

struct FightSetup {
    int map = 0;
    uint32_t seed = 1;
    RULES rules = RULES::NORMAL;
    int source = 0;
    double maxTime = 180;  // seconds of a round
    std::vector<TeamInfoPtr> attack, defence;
};

struct FightResult {
    RESULT result = RESULT::NONE;
    int rounds = 0;
    double seconds = 0;  // of battle, introductions included
    uint64_t hash = 0;   // of all lines of the log
    size_t lines = 0;
};

uint64_t HashLines(const std::vector<std::string>& lines, uint64_t hash = 14695981039346656037u);

// A field with map, armies and seed, ready for PrepareCombat.
std::unique_ptr<CombatField> MakeField(const FightSetup& setup, ConfigTables& tables, bool log,
                                       bool animate = false);

using RoundDone =
    std::function<void(CombatField& field, const CombatTeam& attack, const CombatTeam& defence)>;
FightResult RunFight(const FightSetup& setup, ConfigTables& tables, bool log, const RoundDone& done = {});

// Teams, levels, skills and board drawn from the game's data; the same seed always draws the same.
FightSetup RandomFight(uint32_t seed, ConfigTables& tables);

}  // namespace battle
