// A city that an official has marked for the whole country for some minutes.
#pragma once
#include "record/names/country.h"
#include "rules/records/records.h"

struct MarkedCity {
    int64_t city = 0, end = 0;
    bool isOwn = false;  // true: to be defended, false: to be attacked

    MarkedCity() = default;
    explicit MarkedCity(const record::warcountry& country);
    bool IsStillMarked() const;
};
