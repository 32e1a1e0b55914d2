// The call of a country's official to a city that he has marked.
#pragma once
#include <optional>

#include "app/models/campaignmap/markedcity.h"

struct CityCall : MarkedCity {
    explicit CityCall(const Record& country);
    std::string name, caller;  // the city's
    int64_t office;            // the caller's
};
// Nothing for players who haven't been through the war's first lesson.
std::optional<CityCall> TheCityCall();
void FollowCityCall();  // to the city; there shows what to do
