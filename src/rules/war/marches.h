// Movements of armies ("wararmy") on the war map.
#pragma once
#include "record/names/warmap.h"
#include "rules/economy/cost.h"
#include "rules/records/records.h"

std::vector<int64_t> NextCities(const record::wararmy& army);  // cities after the current road
// Arrival at the last city of the path; 0 if the army isn't moving.
int64_t ArrivalTime(const record::wararmy& army);

struct March {
    int64_t cityId = 0, arrival = 0;  // both are 0 if the army isn't moving
};
March MarchOf(const record::wararmy& army);

// Price for each team that goes to the "warcity" at once; 0 for the city where the country assembles.
Cost PriceToTeleport(const record::warcity& city);
