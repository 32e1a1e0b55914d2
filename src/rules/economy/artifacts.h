// Artifacts, and the drawings (blueprints) for making artifacts and set pieces.
#pragma once
#include "config/names/equipment.h"
#include "record/names/goods.h"
#include "rules/records/record.h"
#include "script/value.h"

constexpr int treasureType = 5;  // equipment type of artifacts, which can't be melted down

// Evaluates the condition of the equipment's template for this hero.
bool IsWearableBy(const script::Value& equip, const script::Value& hero);
// How often the player can still use this row of "tavern/extavern" today. A higher smithy level allows more
// uses.
int64_t EngravingsLeft(const config::engraving& row);
// True if the drawing turns a piece into another one of the same family.
bool IsSetDrawing(const config::drawing& drawing);
// True if the drawing can turn this piece into another one.
bool CanConvertWith(const record::equip& piece, const config::drawing& drawing);
