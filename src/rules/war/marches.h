// Where an army on its way is bound for, and when it will be there.
#pragma once
#include "rules/records/records.h"

struct March {
    int64_t cityId = 0, arrival = 0;  // 0: it stands
};
March MarchOf(const Record& army);  // "wararmy"
