// What heroes wear, and what lies in the bag for them.
#pragma once
#include <map>

#include "rules/records/records.h"

std::map<int, RecordPtr> WornEquipment(int64_t heroId);  // by type
RecordList FinishedEquipment(int type);  // whoever wears it
RecordList FreeEquipment(int type);  // of that, what lies in the bag
bool CanWearMore(int64_t heroId);  // a place is empty for which the bag has a piece
bool IsWearerMissing();  // a piece lies in the bag, and nobody can wear more
