// The teams that can attack a road barrier: idle teams in one of the cities that the road connects.
#pragma once
#include "config/warmap.h"
#include "record/names/army.h"
#include "record/warmap.h"
#include "rules/army/teammgr.h"
#include "rules/records/records.h"
#include "rules/war/warmapconfig.h"

struct Barrier {
    explicit Barrier(const script::Value& tmpl)
        : row(tmpl.AsTable()), cityA(row.cityA()), cityB(row.cityB()), road(RoadKey(cityA, cityB)) {}

    bool CanBeAttackedBy(const record::team& team, const record::wararmy& army) const {
        const int64_t city = army.cityId();
        return army.moveEndTime() == 0 && (city == cityA || city == cityB) && IsIdle(team);
    }

    config::barrier row;
    int64_t cityA, cityB, road;
};
