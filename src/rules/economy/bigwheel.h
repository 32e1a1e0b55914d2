// Today's state of the player's big wheel. The server resets the record only with the first spin of the day.
#pragma once
#include <optional>

#include "config/names/activities.h"
#include "record/names/activity.h"
#include "rules/economy/droptypes.h"
#include "rules/records/records.h"
#include "script/configrow.h"

class BigWheel {
  public:
    explicit BigWheel(PtrTo<record::bigwheel> state);
    static std::optional<BigWheel> Current();

    int64_t daily = 0, left = 0, free = 0;  // number of spins
    double price = 0;
    PtrTo<record::bigwheel> record;

    ConfigTable<config::wheelfield> Slots() const;   // by position on the wheel
    ConfigTable<config::wheelchest> Chests() const;  // rewards for a number of spins
    bool IsReached(const config::wheelchest& chest) const;
    bool IsTaken(const config::wheelchest& chest) const;
    std::vector<DropList> UnclaimedRewards() const;  // from chests that have been reached but not claimed
    bool HasDot() const { return free > 0 || !UnclaimedRewards().empty(); }
};
