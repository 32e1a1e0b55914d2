// Teams that together use every hero, soldier type and book skill of the work folder at low and high levels.
//
// Three groups of steps (hero, skill, soldier) are counted through like odometers, their last step the
// fastest. Team 1 takes the first combination of each group, the last team the last; those between are spread
// evenly.
#pragma once
#include "rules/tables/config.h"

class TestTeams {
  public:
    TestTeams();  // prints how many values each step has; throws without a hero

    int Count() const { return count_; }
    script::Table buildCombatTeam(int number) const;  // from 1; nothing without soldier types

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
    std::vector<int> Values(const Group& group, int number) const;  // of its steps, from 0

    std::vector<int64_t> heroes_, skills_, soldiers_;
    Group hero_, skill_, soldier_;
    int count_ = 0;
};
