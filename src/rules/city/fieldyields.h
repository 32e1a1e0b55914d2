// What the player's resource points in the field yield, as carriages bring it to the city.
#pragma once
#include <set>

#include "rules/records/records.h"

struct FieldYield {
    explicit FieldYield(const Record& respoint);
    double Waiting() const;  // not fetched yet

    int64_t currency = 0, period = 0;  // seconds; 0 when its tables are missing
    bool isHeld = false;

  private:
    double before_ = 0, each_ = 0;
    int64_t since_ = 0;
};

std::set<int64_t> FieldCurrencies();      // that some point of his yields
double WaitingInField(int64_t currency);  // in those that he holds
