// The fights of a new player's first days, with the troops and equipment that nearly every
// player has by then. Prints how many percent of the fights are won with the default formation, the best one
// and the worst one. In the war the stacks aren't moved: instead, a city's garrison fights the player's usual
// teams, the same teams with full ranks, or a single team. "!" marks fights that are too easy or too hard.
#include <algorithm>
#include <cstdio>
#include <set>

#include "base/arguments.h"
#include "base/format.h"
#include "base/log.h"
#include "battle/map.h"
#include "config/lands.h"
#include "config/warmap.h"
#include "rules/army/battlefields.h"
#include "rules/army/combatmapmgr.h"
#include "rules/army/combatteammgr.h"
#include "rules/army/forecast.h"
#include "rules/tables/localization.h"
#include "rules/tables/logicglobaldef.h"
#include "script/script.h"

namespace {

constexpr const char* usage =
    "usage: bench_formations [ID]...\n"
    "Simulates a new player's first fights, by default all of them: the ids are those of guards and cities.\n";

struct Stack {
    int count, level, type = 0;
};
struct Team {
    int hero, heroLevel;
    Stack footmen, archers;
    // True if the team's leader wears the sword that each player gets once, for the first login.
    bool hasSword = true;
    std::vector<Stack> others;
};
using Line = std::vector<Team>;

// How hard a fight should be for this player. AlwaysWon: with any formation. Even: won half the time with the
// default formation. Hard: lost until the player has found a good formation. Careful: won unless the
// formation is bad.
enum class Difficulty { AlwaysWon, Even, Hard, Careful };
struct Lord {
    Team team;
    Difficulty difficulty;
};
struct Guards {
    int64_t monster;
    std::vector<Lord> lords;
};
// The guards in the order in which the player meets them. The teams are those that the test player in
// tests/firstdays has by then, slightly rounded. From the third outpost on there is also a second kind of
// player, who explores and trains before continuing with the story.
const Guards lands[] = {
    {11001,
     {{{311, 1, {95, 1}, {80, 1}, false}, Difficulty::AlwaysWon},
      {{311, 1, {60, 1}, {40, 1}, false}, Difficulty::AlwaysWon}}},
    {11002,
     {{{311, 1, {91, 1}, {80, 1}, false}, Difficulty::AlwaysWon},
      {{311, 1, {60, 1}, {40, 1}, false}, Difficulty::AlwaysWon}}},
    {11003,
     {{{311, 1, {95, 1}, {80, 1}}, Difficulty::AlwaysWon},
      {{513, 3, {174, 1}, {174, 3}}, Difficulty::AlwaysWon}}},
    {12021, {{{311, 4, {125, 1}, {120, 1}}, Difficulty::AlwaysWon}}},
    {12061, {{{311, 4, {125, 1}, {120, 1}}, Difficulty::AlwaysWon}}},
    {11004,
     {{{521, 4, {186, 1}, {120, 1}}, Difficulty::Careful},
      {{521, 4, {186, 1}, {130, 1}, false}, Difficulty::Careful},
      {{311, 2, {106, 2}, {106, 1}, false, {{106, 1, 1201}}}, Difficulty::Careful},
      {{513, 10, {285, 4}, {285, 4}}, Difficulty::AlwaysWon}}},
    {12022,
     {{{521, 4, {186, 1}, {130, 1}}, Difficulty::Careful},
      {{521, 4, {186, 1}, {130, 1}, false}, Difficulty::Careful},
      {{311, 2, {106, 2}, {106, 1}, false, {{106, 1, 1201}}}, Difficulty::Careful},
      {{311, 4, {124, 1}, {124, 1}, false, {{124, 1, 1201}}}, Difficulty::Careful}}},
    {11005,
     {{{521, 5, {206, 1}, {206, 4}}, Difficulty::Careful},
      {{521, 5, {206, 1}, {206, 1}, false, {{206, 1, 1201}}}, Difficulty::Careful},
      {{513, 10, {285, 4}, {285, 4}}, Difficulty::AlwaysWon}}},
    {12023,
     {{{513, 8, {250, 4}, {250, 4}}, Difficulty::Careful},
      {{513, 8, {250, 1}, {250, 1}, false, {{250, 1, 1201}}}, Difficulty::Careful}}},
    {11006,
     {{{513, 10, {270, 4}, {285, 4}}, Difficulty::Careful},
      {{513, 10, {285, 1}, {285, 4}, false, {{285, 1, 1201}}}, Difficulty::Careful},
      {{513, 12, {380, 5}, {380, 5}}, Difficulty::AlwaysWon}}},
    {12062,
     {{{513, 10, {270, 4}, {285, 4}}, Difficulty::Careful},
      {{513, 10, {285, 1}, {285, 1}, false, {{285, 1, 1201}}}, Difficulty::Careful}}},
};

// The player's four teams on the eighth day, with their ranks filled to this share.
Line EighthDayTeams(double full) {
    constexpr std::pair<int, int> leaders[] = {{513, 743}, {521, 586}, {311, 589}, {312, 484}};
    Line line;
    for (const auto& [hero, most] : leaders) {
        const int count = static_cast<int>(most * full);
        line.push_back({hero,
                        20,
                        {count, 21},
                        {count, 16},
                        line.empty(),
                        {{count, 16, 1201}, {count, 15, 1301}, {count, 12, 1401}}});
    }
    return line;
}

struct Garrison {
    int64_t city, army;  // ids of the city, and of its garrison in war/warcityarmy
    Line usual, best, worst;
    bool isLast = false;  // the tutorial's last battle, in which the king sends help
    Difficulty difficulty = Difficulty::Even;
    int worldLevel = 0;  // the season's world level; 0 in the tutorial
};
const Garrison cities[] = {
    {3002, 21, {{311, 4, {127, 1}, {89, 1}}}, {{311, 4, {129, 1}, {129, 3}}}, {{311, 4, {64, 1}, {45, 1}}}},
    {3003,
     22,
     {{311, 5, {129, 1}, {89, 1}}, {513, 3, {128, 1}, {174, 3}, false}},
     {{311, 5, {129, 1}, {129, 3}}, {513, 3, {174, 1}, {174, 3}, false}},
     {{311, 4, {129, 1}, {89, 1}}}},
    {3004,
     23,
     {{311, 5, {129, 1}, {89, 1}}, {513, 3, {128, 1}, {174, 3}, false}},
     {{311, 5, {129, 1}, {129, 3}}, {513, 3, {174, 1}, {174, 3}, false}},
     {{311, 5, {129, 1}, {89, 1}}}},
    {3005,
     24,
     {{311, 8, {173, 1}, {173, 4}}, {513, 9, {270, 1}, {270, 4}, false}, {312, 1, {79, 1}, {79, 4}, false}},
     {{311, 8, {173, 4}, {173, 4}}, {513, 9, {270, 4}, {270, 4}, false}, {312, 1, {79, 4}, {79, 4}, false}},
     {{311, 8, {173, 1}, {173, 4}}},
     true},
    // The first enemy city of the player's season.
    {113,
     8,
     {{311, 10, {195, 1}, {195, 4}},
      {513, 10, {248, 1}, {192, 3}, false},
      {312, 10, {117, 1}, {160, 4}, false}},
     {{311, 10, {195, 4}, {195, 4}},
      {513, 10, {248, 4}, {248, 4}, false},
      {312, 10, {160, 4}, {160, 4}, false}},
     {{513, 10, {285, 4}, {285, 4}}},
     false,
     Difficulty::Hard,
     1},
    // A large city on the eighth day, which takes all of the player's teams with well filled ranks.
    {101,
     13,
     EighthDayTeams(0.6),
     EighthDayTeams(1),
     {EighthDayTeams(1).front()},
     false,
     Difficulty::Hard,
     14},
};

struct Slots {
    int footmen = 1, archers = 2;
    auto operator<=>(const Slots&) const = default;
};

script::Table TeamInfoOf(const Team& team, Slots slots) {
    const int attack = team.hasSword ? 48 + team.heroLevel * 2 / 5 : 0;
    std::string others;
    for (int slot = 1; const Stack& stack : team.others) {
        while (slot == slots.footmen || slot == slots.archers) ++slot;
        others += base::Format(",{tmplId=%d,level=%d,count=%d,initpos=%d}", stack.type, stack.level,
                               stack.count, slot++);
    }
    return CombatTeams().GetTeamInfoByTmpl(script::Evaluate(
        base::Format(
            "{hero={tmplId=%d,level=%d},exAttrs={attack=%d},soldiers={{tmplId=1101,level=%d,count=%d,initpos=%d},{tmplId=1102,level=%d,count=%d,initpos=%d}%s}}",
            team.hero, team.heroLevel, attack, team.footmen.level, team.footmen.count, slots.footmen,
            team.archers.level, team.archers.count, slots.archers, others),
        "team"));
}
TeamInfoList TeamInfosOf(const Line& line, Slots slots = {}) {
    TeamInfoList teams;
    for (const Team& team : line) teams.push_back(TeamInfoOf(team, slots));
    return teams;
}

struct Battle {
    TeamInfoList guards;
    int64_t map;
    double seconds;
};

struct Outcome {
    double won = 0, lost = 0;  // in percent: fights won, and soldiers lost
    // The longest time in seconds during which neither side could reach the other.
    double still = 0;
    bool operator<(const Outcome& other) const {
        return won != other.won ? won < other.won : lost > other.lost;
    }
};

double SoldiersOf(const battle::CombatArmy& army) {
    double count = 0;
    for (const battle::TeamPtr& team : army.m_tTeamList)
        for (const battle::SoldierPtr& stack : team->m_tSoldiers) count += stack->isSummon ? 0 : stack->count;
    return count;
}

// Runs a round to its end. Returns the longest time in seconds during which no stack moved and no attacking
// soldier fell, i.e. one side couldn't reach the other.
double FightRound(battle::CombatField& field) {
    constexpr double look = 0.5;
    double pause = 0, longest = 0;
    std::vector<std::pair<int, int>> before;
    double had = 0;
    while (field.m_nFieldStatus == battle::FIELD_STATUS::COMBAT) {
        field.Update(look);
        std::vector<std::pair<int, int>> places;
        for (const bool defends : {false, true})
            for (const battle::SoldierPtr& stack : field.GetTeam(defends)->m_tSoldiers)
                if (stack->tile) places.emplace_back(stack->tile->m_tCoord.q, stack->tile->m_tCoord.r);
        const double has = SoldiersOf(*field.m_tAtkArmy);
        const bool isStill = places == std::exchange(before, places) && has == std::exchange(had, has);
        pause = isStill ? pause + look : 0;
        longest = std::max(longest, pause);
    }
    return longest;
}

Outcome Fight(const Battle& battle, const TeamInfoList& own, int fights) {
    double led = 0, left = 0, longest = 0;
    int won = 0;
    for (int seed = 1; seed <= fights; ++seed) {
        const FieldPtr field =
            Battles().NewField({.map = CombatMaps().GetMapTemplate(static_cast<int>(battle.map)),
                                .seed = static_cast<uint32_t>(seed),
                                .maxTime = battle.seconds,
                                .attack = Battles().Read(own),
                                .defence = Battles().Read(battle.guards),
                                .isAuto = true});
        led += SoldiersOf(*field->m_tAtkArmy);
        while (!field->m_bBattleEnd) {
            field->PrepareCombat();
            field->StartCombat(false);
            longest = std::max(longest, FightRound(*field));
        }
        left += SoldiersOf(*field->m_tAtkArmy);
        won += field->m_nResult == battle::RESULT::WIN;
    }
    return {100.0 * won / fights, 100 - 100 * left / led, longest};
}

double PowerOf(const TeamInfoList& teams) {
    double power = 0;
    for (const script::Table& team : teams) power += team.Number("fightPower");
    return power;
}

bool HasDifficulty(Difficulty difficulty, const Outcome (&outcomes)[3]) {
    const auto [comes, best, worst] = outcomes;
    if (difficulty == Difficulty::AlwaysWon) return worst.won == 100;
    const bool matters = best.won >= 95 && (worst.won <= 40 || worst.lost > 50);
    return matters && (difficulty == Difficulty::Hard   ? comes.won <= 30
                       : difficulty == Difficulty::Even ? comes.won >= 40 && comes.won <= 80
                                                        : comes.won >= 80);
}

void Print(int64_t id, const Battle& battle, const TeamInfoList& usual, const Outcome (&outcomes)[3],
           Difficulty difficulty, bool isForetold) {
    const double own = PowerOf(usual), theirs = PowerOf(battle.guards);
    const std::string words = isForetold ? ForecastFight(own, theirs).words : "";
    std::printf("%6d %c %3.0f:%3.0f %5.2f %-15s", static_cast<int>(id),
                HasDifficulty(difficulty, outcomes) ? ' ' : '!', own, theirs, own / theirs, words.c_str());
    for (const Outcome& each : outcomes) std::printf(" | %3.0f %3.0f", each.won, each.lost);
}

constexpr int manyFights = 100;

struct FormationResults {
    Outcome usual, best, worst;
    Slots bestSlots, worstSlots;
    int winning = 0;  // percent of formations that win most fights
    int stuck = 0;  // percent of formations with which both sides stand still for a long time
};
FormationResults TryFormations(const Battle& battle, const Team& team) {
    constexpr int slots = static_cast<int>(battle::MAP_INIT_POS.size()), fewFights = 4;
    std::vector<std::pair<Outcome, Slots>> tried;
    for (int footmen = 1; footmen <= slots; ++footmen)
        for (int archers = 1; archers <= slots; ++archers)
            if (footmen != archers)
                tried.emplace_back(Fight(battle, TeamInfosOf(Line{team}, {footmen, archers}), fewFights),
                                   Slots{footmen, archers});
    std::sort(tried.begin(), tried.end());
    // The first results come from few fights each and may be wrong. So the `among` best and the `among` worst
    // formations are tried again with more fights.
    constexpr int among = 8;
    for (int i = 0; i < among; ++i)
        for (auto* each : {&tried[static_cast<size_t>(i)], &tried[tried.size() - 1 - static_cast<size_t>(i)]})
            each->first = Fight(battle, TeamInfosOf(Line{team}, each->second), manyFights);
    const auto best = std::max_element(tried.end() - among, tried.end()),
               worst = std::min_element(tried.begin(), tried.begin() + among);
    const auto winning = std::ranges::count_if(tried, [](const auto& each) { return each.first.won > 50; });
    constexpr double forLong = 15;
    const auto stuck =
        std::ranges::count_if(tried, [](const auto& each) { return each.first.still > forLong; });
    return {Fight(battle, TeamInfosOf(Line{team}), manyFights),
            best->first,
            worst->first,
            best->second,
            worst->second,
            static_cast<int>(100 * winning / std::ssize(tried)),
            static_cast<int>(100 * stuck / std::ssize(tried))};
}

void SimulateGuards(const Guards& guards) {
    const Battle battle{CombatTeams().GetTeamInfoListByMonster(guards.monster),
                        CombatTeams().GetMonsterTemplate(guards.monster).fieldId(),
                        LogicGlobalDef.Number("Combat_RoundTime")};
    for (const Lord& lord : guards.lords) {
        const FormationResults tried = TryFormations(battle, lord.team);
        Print(guards.monster, battle, TeamInfosOf(Line{lord.team}), {tried.usual, tried.best, tried.worst},
              lord.difficulty, true);
        std::printf(" | %2d,%2d  %2d,%2d  %3d %% %3d %%\n", tried.bestSlots.footmen, tried.bestSlots.archers,
                    tried.worstSlots.footmen, tried.worstSlots.archers, tried.winning, tried.stuck);
        std::fflush(stdout);
    }
}

TeamInfoList ListTeams(const ConfigTable<config::garrisonteam>& rows, int worldLevel = 0) {
    TeamInfoList teams;
    for (const config::garrisonteam& row : rows.Rows())
        for (int64_t left = row.amount(); left > 0; --left)
            Battles().ApplyPlayerLvMonster(teams.emplace_back(CombatTeams().GetTeamInfoByTmpl(row.teamId())),
                                           row.teamId(), worldLevel);
    return teams;
}

// Returns the player's teams. In the last battle of the tutorial, the king's teams fight right after the
// first one.
TeamInfoList Attackers(const Garrison& garrison, const Line& line) {
    TeamInfoList teams = TeamInfosOf(line);
    if (garrison.isLast) {
        const TeamInfoList helpers = ListTeams(Config<config::capitaldefence>().Sub(1).helpArmy());
        teams.insert(teams.begin() + 1, helpers.begin(), helpers.end());
    }
    return teams;
}

void SimulateGarrison(const Garrison& garrison) {
    const Battle battle{ListTeams(ConfigList<config::garrisonteam>(garrison.army), garrison.worldLevel),
                        LogicGlobalDef.Int("War_CombatFieldId"), LogicGlobalDef.Number("War_CombatTurnTime")};
    const TeamInfoList usual = Attackers(garrison, garrison.usual);
    Print(garrison.city, battle, usual,
          {Fight(battle, usual, manyFights), Fight(battle, Attackers(garrison, garrison.best), manyFights),
           Fight(battle, Attackers(garrison, garrison.worst), manyFights)},
          garrison.difficulty, false);
    std::printf("\n");
}

}  // namespace

int main(int count, char** arguments) {
    std::set<int64_t> ids;
    for (base::Arguments words(count, arguments, usage); !words.IsEmpty();) ids.insert(words.NextNumber(0));
    base::SetPrintFunc([](const std::string&) {});
    localization.sourceLanguage = "zh_cn__en";
    localization.InitLanguage();
    const auto isNamed = [&](int64_t id) { return ids.empty() || ids.contains(id); };
    std::printf(
        "          forecast       | default formation: won, soldiers lost | best | worst | slots, and how many formations win\n");
    for (const Guards& guards : lands)
        if (isNamed(guards.monster)) SimulateGuards(guards);
    for (const Garrison& garrison : cities)
        if (isNamed(garrison.city)) SimulateGarrison(garrison);
}
