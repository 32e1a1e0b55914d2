// Rewards for logging in, one a day, in rounds of 30.
#pragma once
#include <vector>

#include "script/value.h"

class SignDays {
  public:
    void Load();

    const std::vector<script::Table>& Days() const { return days_; }  // of all rounds
    script::Table Day(int64_t id) const;  // counted over all rounds; none after the last
    static int64_t Signed();              // days that the player has taken
    static bool SignedToday();
    int64_t Due() const;  // the day that waits to be taken; 0: none does
    bool Complete() const { return Signed() >= static_cast<int64_t>(days_.size()); }

    struct Round {
        int64_t number, taken;
        std::vector<script::Table> days;
        operator script::Results() const;  // the days and the round's number
    };
    Round GetCurSignTmplAry() const;  // the one to show: a finished round stays until the next day

  private:
    std::vector<script::Table> days_;
};
