// Compares soldier types that cost the same.
#pragma once
#include <array>
#include <iterator>
#include <map>

// Typical cases: players whose soldiers have this level have given them about this many stars.
struct SoldierCase {
    int stacks, level, star;
};
constexpr SoldierCase soldierCases[] = {{1, 1, 0}, {1, 3, 1}, {1, 10, 2}, {1, 20, 3}, {1, 40, 4}, {1, 60, 5},
                                        {5, 1, 0}, {5, 3, 1}, {5, 10, 2}, {5, 20, 3}, {5, 40, 4}, {5, 60, 5}};

struct FightCount {
    int won = 0, all = 0;

    void Add(bool wins) {
        won += wins;
        ++all;
    }
    double Percent() const { return all > 0 ? 100.0 * won / all : 0; }
};

enum SoldierKind { ON_FOOT = 1, RANGED, FLYING, KINDS };

struct PairFights {
    std::map<int, std::array<FightCount, std::size(soldierCases)>> byType;  // in the order of `soldierCases`
    std::array<std::array<FightCount, KINDS>, KINDS> byKind;  // first kind against second kind
};

// Lets every type that players can train fight every other one, on both sides.
PairFights FightAllPairs(int fightsEach);

// Prints the results of FightAllPairs() as a table. It marks types that win too often or too rarely, and
// shows how often attackers win against their own type.
void PrintAllPairs(int fightsEach);
