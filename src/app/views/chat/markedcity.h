// For ten minutes after an official has marked a city of the war, his whole country is called there.
#pragma once
#include <optional>

#include "app/models/support/records.h"
#include "script/value.h"

struct MarkedCity {
    int64_t id, end;
    std::string name, caller;
    int64_t office;   // the caller's
    bool isForeign;   // to be taken, else to be held
};
// Nothing for players who haven't been through the war's first lesson.
std::optional<MarkedCity> TheMarkedCity();
void GoToMarkedCity(int64_t city);  // and shows there what to do
