// Lets teams fight without a display.
//
// FILE contains {map, seed, rules, source, maxTime, atk = {team, ...}, def = {team, ...}}. A team is the
// id of a table in "config/combatteam/", a description in the same form as these tables, or a complete
// team from a battle record.
#include <cstdio>
#include <cstring>

#include "base/arguments.h"
#include "base/clock.h"
#include "base/files.h"
#include "base/log.h"
#include "battle/fight.h"
#include "forecast.h"
#include "randomfight.h"
#include "rules/army/combatmapmgr.h"
#include "rules/army/combatteammgr.h"
#include "rules/army/fieldtables.h"
#include "script/script.h"
#include "skillworth.h"
#include "soldierpairs.h"

using namespace battle;

namespace {

constexpr const char* usage =
    R"(usage:
fight FILE [--seed N] [--log]                        one fight, which the file describes (docs/battle.md)
fight --random COUNT [--seed N] [--log] [--hash]     random fights; --hash prints a hash of their logs, for comparing builds
fight --pairs FIGHTS                                 each soldier type against each other one
fight --forecast MATCHES                             fights against the guards of all lands, by the forecast that players see
fight --skills FIGHTS [--from ID] [--to ID] [--log]  the measured effect of skills beside what their texts promise
)";

struct Options {
    std::string file;
    int random = 0;
    int pairs = 0;
    int forecast = 0;
    int skills = 0, from = 0, to = 99999;
    std::optional<uint32_t> seed;
    bool log = false;
    bool hash = false;  // prints a hash of all random fights, for comparing builds
};

Options Read(base::Arguments arguments) {
    Options options;
    arguments.Read("--random", options.random);
    arguments.Read("--pairs", options.pairs);
    arguments.Read("--forecast", options.forecast);
    arguments.Read("--skills", options.skills);
    arguments.Read("--from", options.from);
    arguments.Read("--to", options.to);
    arguments.Read("--seed", options.seed);
    options.log = arguments.TakeFlag("--log");
    options.hash = arguments.TakeFlag("--hash");
    options.file = arguments.Next();
    arguments.ExitIfAnyLeft();
    if (options.file.empty() && options.random == 0 && options.pairs == 0 && options.forecast == 0 &&
        options.skills == 0)
        arguments.ExitWithError("there is nothing to fight");
    return options;
}

TeamInfoPtr Team(const script::Value& told, CombatTables& tables) {
    const script::Table table = told.AsTable();
    const bool isComplete = table.Has("heroInfo") || table.Sub("soldiers").Sub(1).Has("info");
    const script::Table info = isComplete ? table : CombatTeams().GetTeamInfoByTmpl(told);
    if (!info) throw std::runtime_error("a team doesn't exist or has no soldiers");
    return ReadTeamInfo(info, tables);
}

FightSetup ReadSetup(const std::string& file, CombatTables& tables) {
    const std::optional<std::string> text = base::Files::ReadPath(file);
    if (!text) throw std::runtime_error("can't read " + file);
    const script::Table table = script::ReadLiteral(*text).AsTable();
    FightSetup setup{.map = CombatMaps().GetMapTemplate(static_cast<int>(table.Int("map"))),
                     .seed = static_cast<uint32_t>(table.Int("seed", 1)),
                     .rules = static_cast<RULES>(table.Int("rules")),
                     .source = static_cast<int>(table.Int("source")),
                     .maxTime = table.Number("maxTime", 180)};
    if (!setup.map) throw std::runtime_error("there is no combat map " + table.Text("map"));
    for (const auto& [key, teams] : {std::pair("atk", &setup.attack), std::pair("def", &setup.defence)}) {
        const script::Table list = table.Sub(key);
        for (int i = 1; i <= list.Length(); ++i) teams->push_back(Team(list[i], tables));
    }
    return setup;
}

double Soldiers(const CombatTeam& team) {
    double count = 0;
    for (const SoldierPtr& soldier : team.m_tSoldiers) count += soldier->count;
    return count;
}

void PrintRound(CombatField& field, const CombatTeam& attack, const CombatTeam& defence, bool log) {
    if (log)
        for (const std::string& line : field.GetLog()->m_gatherInfo) std::puts(line.c_str());
    std::printf("round %d: team %d with %.0f of %.0f against team %d with %.0f of %.0f after %.1f s%s\n",
                field.m_nCurRound - 1, attack.cbtArmyPos, Soldiers(attack), attack.InitialSoldierCount(),
                defence.cbtArmyPos, Soldiers(defence), defence.InitialSoldierCount(),
                field.m_fCombatLogicTime, field.m_nResults.back() == 3 ? ", out of time" : "");
}

RoundDone RoundPrinter(const Options& options) {
    if (options.random > 1) return {};
    return [log = options.log](CombatField& field, const CombatTeam& attack, const CombatTeam& defence) {
        PrintRound(field, attack, defence, log);
    };
}

int RandomFights(const Options& options, CombatTables& tables) {
    const double start = base::TheClock().ProcessorTime();
    const uint32_t first = options.seed.value_or(1);
    double simulated = 0;
    uint64_t hash = 0;
    int wins = 0, failed = 0;
    for (int i = 0; i < options.random; ++i) {
        const uint32_t seed = first + static_cast<uint32_t>(i);
        const int errors = base::ErrorCount();
        base::RunGuarded("fight", [&] {
            const FightResult result = RunFight(RandomFight(seed, tables), tables,
                                                options.log || options.hash, RoundPrinter(options));
            simulated += result.seconds;
            wins += result.result == RESULT::WIN;
            hash = hash * 31 + result.hash;
        });
        if (base::ErrorCount() == errors) continue;
        ++failed;
        std::printf("errors in the fight of seed %u\n", seed);
    }
    const double used = base::TheClock().ProcessorTime() - start;
    std::printf("%d fights, %d won by the attacker, %d with errors, %.0f s of battle in %.2f s\n",
                options.random, wins, failed, simulated, used);
    if (options.hash) std::printf("logs %016llx\n", static_cast<unsigned long long>(hash));
    return failed != 0;
}

}  // namespace

int main(int argc, char** argv) try {
    const Options options = Read(base::Arguments(argc, argv, usage));
    // Keeps messages of the game's managers out of the results.
    base::SetPrintFunc([](const std::string& line) { std::fprintf(stderr, "%s\n", line.c_str()); });
    if (options.pairs) {
        PrintAllPairs(options.pairs);
        return 0;
    }
    if (options.forecast) {
        PrintForecasts(options.forecast);
        return 0;
    }
    if (options.skills) {
        MeasureSkills(options.skills, options.log, options.from, options.to);
        return 0;
    }
    FieldTables tables;
    if (options.random) return RandomFights(options, tables);
    FightSetup setup = ReadSetup(options.file, tables);
    if (options.seed) setup.seed = *options.seed;
    const FightResult result = RunFight(
        setup, tables, true, [&](CombatField& field, const CombatTeam& attack, const CombatTeam& defence) {
            PrintRound(field, attack, defence, options.log);
        });
    const char* const names[] = {"undecided", "attacker wins", "defender wins", "draw", "given up"};
    std::printf("%s, %zu lines, log %016llx\n", names[static_cast<int>(result.result)], result.lines,
                static_cast<unsigned long long>(result.hash));
} catch (const std::exception& error) {
    std::fprintf(stderr, "fight: %s\n", error.what());
    return 1;
}
