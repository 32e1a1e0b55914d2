// The way of an army through the war map: "wararmy".
#pragma once
#include "rules/records/records.h"

std::vector<int64_t> NextCities(const Record& army);  // after the road that it is on
int64_t ArrivalTime(const Record& army);              // at the last city of its way; 0 while it stands

struct March {
    int64_t cityId = 0, arrival = 0;  // 0: it stands
};
March MarchOf(const Record& army);
