// Equipment that heroes wear, and equipment in the bag.
#pragma once
#include <map>

#include "record/names/goods.h"
#include "rules/records/records.h"

std::map<int, PtrTo<record::equip>> WornEquipment(int64_t heroId);  // by equipment type
PtrsTo<record::equip> FinishedEquipment(int type);  // includes worn pieces, but not those in the forge
PtrsTo<record::equip> UnwornEquipment(int type);  // finished pieces that nobody wears
bool CanWearMoreEquipment(int64_t heroId);  // true if an empty slot of the hero can be filled from the bag
bool LacksHeroForEquipment();  // true if the bag has equipment, but no hero has a free slot for it
