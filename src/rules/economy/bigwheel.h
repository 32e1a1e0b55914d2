// The player's big wheel as it stands today: the server counts anew only with the day's first spin.
#pragma once
#include <optional>

#include "rules/economy/droptypes.h"
#include "rules/records/records.h"

class BigWheel {
  public:
    explicit BigWheel(RecordPtr state);
    static std::optional<BigWheel> Running();

    int64_t daily = 0, left = 0, free = 0;  // spins
    double price = 0;
    RecordPtr record;

    script::Table Slots() const;   // rewards by their place on the wheel
    script::Table Chests() const;  // for many spins: id, times, dropList
    bool Reached(const script::Table& chest) const;
    bool Taken(const script::Table& chest) const;
    std::vector<DropList> Waiting() const;  // of chests that are reached and not taken
    bool HasDot() const { return free > 0 || !Waiting().empty(); }
};
