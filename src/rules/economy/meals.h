// Rewards for being online at certain hours: action points at meal times, dinner food for every full hour
// online, and the country war's food allowance for weaker countries.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "config/activities.h"
#include "rules/economy/droptypes.h"

class Meals {
  public:
    void Load();

    // A range of hours in which the player can take action points once a day.
    struct Window {
        int64_t from, to, actpoint;
        std::string desc;
    };
    enum class Offer { Closed, Taken, Open };
    const std::vector<Window>& Windows() const { return windows_; }
    // The window at the current time; null if there is none. If several windows overlap, the last one that
    // still gives action points.
    const Window* CurrentWindow() const;
    Offer ActionPointOffer() const;

    // Dinner. The player gets one chance for every full hour they are online.
    const config::dinner& DinnerRule() const { return dinner_; }
    double DinnerFood(int64_t level) const;
    static int64_t ReturnHasDinnerTime();  // number of dinners taken today
    bool HasHourBegunSinceLogin() const;  // true if a full hour has begun since the login, during dinner time
    void SetHourBegun(bool has);  // overrides HasHourBegunSinceLogin() until the next full hour
    bool HasDinnerChance() const;
    bool CanTakeDinner() const;

    // The country war's food allowance.
    static bool IsAllowanceTime();
    static bool IsAllowanceDot();  // true if an allowance can be claimed
    static Drop Allowance();

  private:
    std::vector<Window> windows_;
    config::dinner dinner_;
    struct HourOverride {
        int64_t hour;
        bool hasBegun;
    };
    std::optional<HourOverride> hourOverride_;
};
