// Tiredness of war teams. It decreases by one point at a time, or is removed by an item.
#pragma once
#include "record/names/army.h"
#include "rules/records/record.h"

int64_t TiredPoints(int64_t tiredTime);  // 0 for a rested team
bool IsTooTired(const record::team& team);  // true if the team can't act in the war
int TiredLevel(double points);  // effect on fights, from 0 (none) to 6
int64_t PointsPerRestItem();  // how many points "War_TiredReduceItem" removes
int64_t RestItemsFor(const record::team& team);  // how many of these items the team needs to be rested
