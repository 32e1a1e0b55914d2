// Yields of the player's resource fields, which carriages bring to the city.
#pragma once
#include <set>

#include "record/names/world.h"
#include "rules/records/records.h"

struct FieldYield {
    explicit FieldYield(const record::respoint& respoint);
    double UncollectedAmount() const;

    int64_t currency = 0, period = 0;  // `period` is in seconds; both are 0 if the tables are missing
    bool isHeld = false;

  private:
    double before_ = 0, each_ = 0;
    int64_t since_ = 0;
};

std::set<int64_t> FieldCurrencies();  // currencies of all resource fields that the player has a record of
double UncollectedInFields(int64_t currency);  // only counts fields that the player holds
