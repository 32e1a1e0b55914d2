// Weeks of a simulated player's life in a realm of its own. bench_pace prints them, and a test keeps the
// first ones within bounds.
#pragma once
#include <array>
#include <functional>
#include <string>
#include <vector>

#include "base/clock.h"

namespace pace {

struct Style {
    const char* name;
    std::vector<double> hours;  // times of the visits
    double minutes;  // length of a visit
    // True if the player looks for the best place to attack. Others go where their task leads them.
    bool looksAround;
    enum Strategy { Sensible, Follower, Fighter, Builder } strategy = Sensible;
    // The player stops doing the king's tasks at this one. By default they do all of them: 50301 is the
    // first task after these.
    int64_t firstSkippedTask = 50301;
};
inline const Style eager{"eager", {8, 12.5, 20}, 16, true}, lazy{"lazy", {12.5, 20}, 12, false};
// Players who come for ten minutes a day. The follower builds what the task bar names; the others ignore the
// king's tasks.
inline const Style follower{"follower", {20}, 10, false, Style::Follower},
    fighter{"fighter", {20}, 10, true, Style::Fighter, 50005},
    builder{"builder", {20}, 10, false, Style::Builder, 50101};

struct Fights {
    // `dear`: won, but at the cost of a quarter of the soldiers.
    int won = 0, dear = 0, lost = 0;
    int All() const { return won + dear + lost; }
    void operator+=(const Fights& more) { won += more.won, dear += more.dear, lost += more.lost; }
};

// The columns of docs/pace.md at the end of a day.
struct Day {
    int number = 0;
    int64_t level = 0, hall = 0, places = 0;
    double power = 0;
    Fights lands;
    int unfit = 0;  // guards that the player avoided
    double odds = 0;
    // The player's coin, food, stone and iron, in days of income, and crystal, in days of recruiting.
    std::array<double, 5> stores{};
    double prizes = 0;  // rewards of fights, in percent of the day's coin
    std::string cities;
    // Number of enemy cities within reach, and the odds against the weakest and the strongest of them.
    std::string war;
    int layers = 0, repelled = 0;  // fights in the abyss: won, and lost
    int raids = 0, plundered = 0;
    // Castles offered for raids, and how many of them the player could plunder with all soldiers.
    int castles = 0, beatable = 0;
    // Offered castles with at least an hour's income to take.
    int filled = 0;
    int place = 0;  // the player's place in the ranking of power
    // Median and highest power of the other lords, relative to the player's own.
    double others = 0, strongest = 0;
    int goals = 0, metBefore = 0;  // goals of the first seven days
    std::string news;
    // What the player found in the first visit (finds.h).
    std::string mayLose, canWin, savesFor;
    // At the end of each week: its income, and what is unspent.
    std::string week;
};

struct StartConditions {
    // Other accounts ("lord30") already have a lot, and skip the tutorial.
    std::string account = "pace";
    // Without the lords that the server plays, which makes the simulation four times as fast.
    bool isAlone = false;
};
// Simulates a player's life and calls `tell` at the end of each day. Each value of `run` gives other random
// numbers.
void SimulateLife(const Style& style, int days, int run, const StartConditions& beginning,
                  base::ManualClock& clock, const std::function<void(const Day&)>& tell);

}  // namespace pace
