// Daily login rewards, in rounds of 30 days.
#pragma once
#include <vector>

#include "script/value.h"

class SignDays {
  public:
    void Load();

    const std::vector<script::Table>& Days() const { return days_; }  // days of all rounds
    script::Table Day(int64_t id) const;  // `id` counts across all rounds; null after the last day
    static int64_t ClaimedDays();
    static bool IsTodayClaimed();
    int64_t DayToClaim() const;  // day that can be claimed now; 0 if none
    bool AreAllClaimed() const { return ClaimedDays() >= static_cast<int64_t>(days_.size()); }

    struct Round {
        int64_t number, taken;
        std::vector<script::Table> days;
        operator script::Results() const;  // {days, number}
    };
    Round GetCurSignTmplAry() const;  // the round to display; a completed round is shown until the next day

  private:
    std::vector<script::Table> days_;
};
