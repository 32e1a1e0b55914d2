// Runs whole battles at once, without a display or a server.
#pragma once
#include <functional>

#include "battle/field.h"

namespace battle {

struct FightResult {
    RESULT result = RESULT::NONE;
    int rounds = 0;
    double seconds = 0;  // seconds of combat time, including introductions
    uint64_t hash = 0;   // hash of all log lines
    size_t lines = 0;
};

uint64_t HashLines(const std::vector<std::string>& lines, uint64_t hash = 14695981039346656037u);

using RoundDone =
    std::function<void(CombatField& field, const CombatTeam& attack, const CombatTeam& defence)>;
FightResult RunFight(FightSetup setup, CombatTables& tables, bool log, const RoundDone& done = {});

}  // namespace battle
