// Three weeks of an eager and of a lazy player, each alone among the lords that the server plays.
// Prints one line for each day; docs/pace.md explains the columns and the wanted curves.
#include <algorithm>
#include <cmath>
#include <cstdio>

#include "base/arguments.h"
#include "base/log.h"
#include "bench/pace/weeks.h"
#include "rules/clock/synctimer.h"
#include "rules/tables/localization.h"

namespace {

using namespace pace;

constexpr const char* usage =
    R"(usage: bench_pace [PLAYER] [DAYS] [RUN] [ACCOUNT]
Simulates the progress of players (docs/pace.md): eager and lazy for 21 days, follower, fighter and builder for 8.
PLAYER simulates only that one. RUN selects other random draws. ACCOUNT is one of the demo accounts, such as lord30.
)";

void Print(const Day& day) {
    std::string stores;
    for (double store : day.stores) stores += base::Format(" %5.1f", store);
    std::printf(
        "%3d %4d %4d %6.0f | %4.1f %3d %4d %4d %5d %6d |     %s | %5.0f%% | %s | %s | %d-%d | %d/%d %d/%d %d | %2d %4.2f %4.2f | %d-%d | %s\n",
        day.number, static_cast<int>(day.level), static_cast<int>(day.hall), day.power, day.odds,
        day.lands.won, day.lands.dear, day.lands.lost, day.unfit, static_cast<int>(day.places),
        stores.c_str(), day.prizes, day.cities.c_str(), day.war.c_str(), day.layers, day.repelled,
        day.plundered, day.raids, day.beatable, day.castles, day.filled, day.place, day.others, day.strongest,
        day.goals, day.metBefore, day.news.c_str());
    if (!day.week.empty())
        std::printf("    income of a day, and unspent days of income: %s\n", day.week.c_str());
    std::fflush(stdout);
}

// Prints for each day what a player who comes for ten minutes finds to do. From the second day on there
// should be four things: something new, a fight that may be lost, a place to win, and something to save for.
void PrintFinds(const Style& style, int days, int run, base::ManualClock& clock) {
    constexpr int things = 4;
    int found = 0;
    std::printf(
        "\n%s\nday lord hall won lost | what opens | a fight that may be lost | a castle or city that can be won | what the player saves for\n",
        style.name);
    SimulateLife(style, days, run, {}, clock, [&found](const Day& day) {
        std::printf("%3d %4d %4d %3d %4d", day.number, static_cast<int>(day.level),
                    static_cast<int>(day.hall), day.lands.won + day.lands.dear, day.lands.lost);
        for (const std::string& thing : {day.news, day.mayLose, day.canWin, day.savesFor}) {
            std::printf(" | %s", thing.empty() ? "-" : thing.c_str());
            found += day.number > 1 && !thing.empty();
        }
        std::printf("\n");
        std::fflush(stdout);
    });
    std::printf("%s, run %d: finds %d of %d\n", style.name, run, found, things * (days - 1));
}

void Play(const Style& style, int days, int run, const StartConditions& beginning, base::ManualClock& clock) {
    constexpr int grown = 4;  // first day on which fights count as those of an experienced player
    std::printf("\n%s\n%s | %s | %s | %s\n", style.name, "day lord hall  power",
                "odds won dear lost unfit places", "store: coin  food stone  iron crystal",
                "prizes | cities | war | abyss | raids castles filled | place middle first | goals | new");
    Fights fights;
    int castles = 0, beatable = 0;
    SimulateLife(style, days, run, beginning, clock, [&](const Day& day) {
        Print(day);
        if (day.number < grown) return;
        fights += day.lands, castles += day.castles, beatable += day.beatable;
    });
    if (fights.All() > 0 && castles > 0)
        std::printf(
            "%s, run %d, from day %d on: %d of %d fights on the lands were lost or dear, %d %%; %d %% of the castles can be plundered\n",
            style.name, run, grown, fights.dear + fights.lost, fights.All(),
            100 * (fights.dear + fights.lost) / fights.All(), 100 * beatable / castles);
}

}  // namespace

// Arguments: the player's style, the number of days, the number of the random run, and an account that
// already owns a lot.
int main(int count, char** arguments) {
    base::Arguments words(count, arguments, usage);
    const std::string only = words.Next();
    const auto isOnly = [&only](const Style& style) { return only == style.name; };
    if (!only.empty() && std::ranges::none_of(std::array{eager, lazy, follower, fighter, builder}, isOnly))
        words.ExitWithError("unknown player " + only);
    const int days = words.NextNumber(0), run = words.NextNumber(1);
    const std::string account = words.Next();
    words.ExitIfAnyLeft();
    base::ManualClock clock;
    base::SetClock(&clock);
    base::SetPrintFunc([](const std::string&) {});
    localization.sourceLanguage = "zh_cn__en";  // for names of buildings and soldiers
    localization.InitLanguage();
    for (const Style& style : {eager, lazy}) {
        if (!only.empty() && !isOnly(style)) continue;
        Play(style, days ? days : 21, run, account.empty() ? StartConditions() : StartConditions{account},
             clock);
        // The next player starts at the same time of day.
        clock.Advance(secondsPerDay - std::fmod(clock.MonotonicTime(), secondsPerDay));
    }
    for (const Style& style : {follower, fighter, builder}) {
        if (!only.empty() && !isOnly(style)) continue;
        PrintFinds(style, days ? days : 8, run, clock);
        clock.Advance(secondsPerDay - std::fmod(clock.MonotonicTime(), secondsPerDay));
    }
}
