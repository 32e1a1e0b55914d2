// Opens boxes of the bag.
#pragma once
#include "record/names/goods.h"
#include "rules/records/records.h"

bool CanUseItem(const PtrTo<record::item>& item);
void UseItem(const PtrTo<record::item>& item);  // may first ask for the amount, or for the reward to choose
void UseItems(const PtrTo<record::item>& item, int64_t amount);
