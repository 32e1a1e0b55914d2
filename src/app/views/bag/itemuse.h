// Opens boxes of the bag.
#pragma once
#include "rules/records/records.h"

bool CanUseItem(const RecordPtr& item);
void UseItem(const RecordPtr& item);  // may first ask for the amount, or for the reward to choose
void UseItems(const RecordPtr& item, int64_t amount);
