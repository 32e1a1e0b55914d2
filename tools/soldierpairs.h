// How soldier types stand against each other for the same price.
#pragma once
#include <array>
#include <iterator>
#include <map>

// A lord who trains soldiers to such a level has given them about so many stars.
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
    std::map<int, std::array<FightCount, std::size(soldierCases)>> byType;  // in the order of the cases
    std::array<std::array<FightCount, KINDS>, KINDS> byKind;                // of the first kind against the second
};

// Every type that players can train fights every other one, on both sides.
PairFights FightAllPairs(int fightsEach);

// The same as a table that marks who wins too often or too seldom, and how often attackers win against their like.
void PrintAllPairs(int fightsEach);
