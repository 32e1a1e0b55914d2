#include "config/soldiers.h"
#include "soldierpairs.h"

#include <cmath>
#include <cstdio>

#include "battle/fight.h"
#include "rules/army/combatmapmgr.h"
#include "rules/army/combatteammgr.h"
#include "rules/army/fieldtables.h"
#include "script/script.h"

using namespace battle;

namespace {

// Returns the soldier types that players of this case can train. Rare types need badges that no player has
// before the first soldiers have a star.
std::vector<int> TrainedTypes(const SoldierCase& fight, CombatTables& tables) {
    constexpr int rare = 3;
    std::vector<int> ids;
    for (int id = 1100; id < 1600; ++id)
        if (const config::soldiertype type = tables.GetSoldierTemplate(id);
            type && (type.grade() < rare || fight.star > 0))
            ids.push_back(id);
    return ids;
}

double TrainingPrice(int id, CombatTables& tables) {
    const script::Table costs = config::soldiertype(tables.GetSoldierTemplate(id)).buildCost();
    // The most expensive level has the smallest rounding error.
    return costs.Sub(costs.Length()).Sub(1).Number("value");
}

TeamInfoPtr Team(int id, const SoldierCase& fight, CombatTables& tables) {
    constexpr double common = 120;
    constexpr int cheapest = 1101;
    const int count =
        static_cast<int>(std::lround(common * TrainingPrice(cheapest, tables) / TrainingPrice(id, tables)));
    std::string stacks;
    for (int place = 1; place <= fight.stacks; ++place)
        stacks += base::Format("{tmplId=%d,level=%d,star=%d,count=%d,initpos=%d},", id, fight.level,
                               fight.star, count, place);
    const std::string text = base::Format(
        "{name='',hero={tmplId=111,star=0,level=%d,skills={}},soldiers={%s}}", fight.level, stacks);
    return ReadTeamInfo(CombatTeams().GetTeamInfoByTmpl(script::Evaluate(text, "team")), tables);
}

bool AttackerWins(const TeamInfoPtr& attack, const TeamInfoPtr& defence, int number, CombatTables& tables) {
    const uint32_t seed = static_cast<uint32_t>(number + 1) * 2654435761u;
    return RunFight({.map = CombatMaps().GetMapTemplate(1),
                     .seed = seed,
                     .attack = {attack},
                     .defence = {defence}},
                    tables, false)
               .result == RESULT::WIN;
}

double MirrorWinRate(int fightsEach) {
    FieldTables tables;
    FightCount attackers;
    for (const SoldierCase& fight : soldierCases)
        for (int id : TrainedTypes(fight, tables)) {
            const TeamInfoPtr team = Team(id, fight, tables);
            for (int i = 0; i < fightsEach; ++i) attackers.Add(AttackerWins(team, team, i, tables));
        }
    return attackers.Percent();
}

}  // namespace

PairFights FightAllPairs(int fightsEach) {
    FieldTables tables;
    PairFights fights;
    for (size_t number = 0; number < std::size(soldierCases); ++number) {
        const SoldierCase& fight = soldierCases[number];
        std::map<int, TeamInfoPtr> teams;
        for (int id : TrainedTypes(fight, tables)) teams[id] = Team(id, fight, tables);
        for (const auto& [attacker, attack] : teams)
            for (const auto& [defender, defence] : teams)
                for (int i = 0; i < fightsEach && attacker != defender; ++i) {
                    const bool won = AttackerWins(attack, defence, i + attacker * 100 + defender, tables);
                    fights.byType[attacker][number].Add(won);
                    fights.byType[defender][number].Add(!won);
                    const int kind = attack->soldiers.front().info.type,
                              other = defence->soldiers.front().info.type;
                    fights.byKind[kind][other].Add(won);
                    fights.byKind[other][kind].Add(!won);
                }
    }
    return fights;
}

void PrintAllPairs(int fightsEach) {
    std::printf("stacks");
    for (const SoldierCase& fight : soldierCases) std::printf("%5d", fight.stacks);
    std::printf("\nlevel ");
    for (const SoldierCase& fight : soldierCases) std::printf("%5d", fight.level);
    std::printf("\nstars ");
    for (const SoldierCase& fight : soldierCases) std::printf("%5d", fight.star);
    std::puts("   all");
    const PairFights pairs = FightAllPairs(fightsEach);
    for (const auto& [id, cases] : pairs.byType) {
        std::printf("%-6d", id);
        FightCount all;
        for (const FightCount& fights : cases) {
            const double percent = fights.Percent();
            if (fights.all == 0)
                std::printf("   - ");
            else
                std::printf("%4.0f%c", percent, percent < 35 || percent > 65 ? '!' : ' ');
            all.won += fights.won;
            all.all += fights.all;
        }
        std::printf("  %3.0f%%\n", all.Percent());
    }
    std::printf(
        "on foot against flying %.0f%%, flying against ranged %.0f%%, ranged against on foot %.0f%%\n",
        pairs.byKind[ON_FOOT][FLYING].Percent(), pairs.byKind[FLYING][RANGED].Percent(),
        pairs.byKind[RANGED][ON_FOOT].Percent());
    std::printf("attackers win %.0f%% against their like\n", MirrorWinRate(10 * fightsEach));
}
