// Weeks of a lord's life in a realm of his own: bench_pace prints them, a test keeps the first ones within bounds.
#pragma once
#include <array>
#include <functional>
#include <string>
#include <vector>

#include "base/clock.h"

namespace pace {

struct Style {
    const char* name;
    std::vector<double> hours;  // at which he comes
    double minutes;  // that he stays
    bool looksAround;  // and weighs whom he attacks; others go on where their task leads them
    enum Bent { Sensible, Follower, Fighter, Builder } bent = Sensible;
    int64_t leftAt = 50301;  // the task at which he has left the king's line: this one comes behind it
};
inline const Style eager{"eager", {8, 12.5, 20}, 16, true}, lazy{"lazy", {12.5, 20}, 12, false};
// Who come for ten minutes a day. The follower builds what the bar names; the others leave the king's errands aside.
inline const Style follower{"follower", {20}, 10, false, Style::Follower},
    fighter{"fighter", {20}, 10, true, Style::Fighter, 50005},
    builder{"builder", {20}, 10, false, Style::Builder, 50101};

struct Fights {
    int won = 0, dear = 0, lost = 0;  // dear: won, but it cost a quarter of his soldiers
    int All() const { return won + dear + lost; }
    void operator+=(const Fights& more) { won += more.won, dear += more.dear, lost += more.lost; }
};

// What the columns of docs/pace.md show, at the end of a day.
struct Day {
    int number = 0;
    int64_t level = 0, hall = 0, places = 0;
    double power = 0;
    Fights lands;
    int unfit = 0;  // guards whom he left alone
    double odds = 0;
    std::array<double, 5>
        stores{};  // coin, food, stone and iron in days of income, crystal in days of recruits
    double prizes = 0;  // percent of the day's coin
    std::string cities;
    std::string
        war;  // enemy cities that he can reach, and the odds against the weakest and the strongest of them
    int layers = 0, repelled = 0;  // of the abyss
    int raids = 0, plundered = 0;
    int castles = 0, beatable = 0;  // that he is offered, and could plunder with all his soldiers
    int filled = 0;  // of them, where an hour's income waits when he goes
    int place = 0;  // in the ranking of power
    double others = 0,
           strongest = 0;  // what the one in the others' middle has there, and the first, for each 1 of his
    int goals = 0, metBefore = 0;  // of the first seven days
    std::string news;
    std::string mayLose, canWin, savesFor;  // what he found in his first visit (finds.h)
    std::string week;  // at the end of one: what came in it, and what he hasn't spent
};

// Alone he lives four times as fast as among those whom the server plays.
struct Beginning {
    std::string account =
        "pace";  // another one has much already ("lord30"), and doesn't learn the game first
    bool isAlone = false;
};
// `run` is the number of another run of luck.
void Live(const Style& style, int days, int run, const Beginning& beginning, base::ManualClock& clock,
          const std::function<void(const Day&)>& tell);

}  // namespace pace
