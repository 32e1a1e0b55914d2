// Opens boxes of the bag.
#pragma once
#include "rules/records/records.h"

bool CanUseItem(const RecordPtr& item);
void UseItem(
    const RecordPtr& item);  // asks how many, or which of its contents, where the box leaves that open
void UseItems(const RecordPtr& item, int64_t amount);
