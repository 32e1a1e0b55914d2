// Teams that together use every hero, soldier type and book skill of the work folder at low and high levels.
//
// Three groups of steps (hero, skill, soldier) are counted like odometers, with the last step changing
// fastest. Team 1 has the first combination of each group, the last team has the last one, and the teams
// between are spread evenly.
#pragma once
#include "rules/tables/config.h"

class TestTeams {
  public:
    TestTeams();  // prints how many values each step has; throws if there are no hero templates

    int Count() const { return count_; }
    // `number` begins at 1; an empty handle without soldier types.
    script::Table buildCombatTeam(int number) const;

  private:
    struct Step {
        const char* name;
        int values;
    };
    struct Group {
        const char* name;
        std::vector<Step> steps;
        int Combinations() const;
    };
    std::vector<int> Values(const Group& group, int number) const;  // one value for each step, counted from 0

    std::vector<int64_t> heroes_, skills_, soldiers_;
    Group hero_, skill_, soldier_;
    int count_ = 0;
};
