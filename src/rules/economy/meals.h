// What players get for being there at certain hours: action points at meal times, food for who is online on
// the hour, and the country war's food for the weaker countries.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "rules/economy/droptypes.h"

class Meals {
  public:
    void Load();

    // Action points, once in each window of hours.
    struct Window {
        int64_t from, to, actpoint;
        std::string desc;
    };
    enum class Offer { Closed, Taken, Open };
    const std::vector<Window>& Windows() const { return windows_; }
    // Null between the windows; of several the last one that still gives something.
    const Window* CurrentWindow() const;
    Offer ActionPoints() const;

    // Dinner: a chance comes with every full hour that the player is online.
    const script::Table& DinnerRule() const { return dinner_; }  // fromhour, tohour, gettimes
    double DinnerFood(int64_t level) const;
    static int64_t ReturnHasDinnerTime();  // dinners taken today
    bool HasHourBegun() const;  // since the login, while dinner is served
    void SetHourBegun(bool has);  // until the next one
    bool HasDinnerChance() const;
    bool MayDine() const;

    // The war's food allowance.
    static bool IsAllowanceTime();
    static bool IsAllowanceDot();  // one waits to be taken
    static Drop Allowance();

  private:
    std::vector<Window> windows_;
    script::Table dinner_;
    struct Said {
        int64_t hour;
        bool hasBegun;
    };
    std::optional<Said> said_;
};
