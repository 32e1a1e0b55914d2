// Daily login rewards, in rounds of 30 days.
#pragma once
#include <vector>

#include "config/activities.h"

class SignDays {
  public:
    void Load();

    const std::vector<config::signinday>& Days() const { return days_; }  // days of all rounds
    config::signinday Day(int64_t id) const;  // `id` counts across all rounds; null after the last day
    static int64_t ClaimedDays();
    static bool IsTodayClaimed();
    int64_t DayToClaim() const;  // day that can be claimed now; 0 if none
    bool AreAllClaimed() const { return ClaimedDays() >= std::ssize(days_); }

    struct Round {
        int64_t number, taken;
        std::vector<config::signinday> days;
        operator script::Results() const;  // {days, number}
    };
    Round GetCurSignTmplAry() const;  // the round to display; a completed round is shown until the next day

  private:
    std::vector<config::signinday> days_;
};
