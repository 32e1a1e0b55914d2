// Artifacts: whom they suit, and how often their drawings may be engraved.
#pragma once
#include "script/value.h"

bool Suits(const script::Value& equip, const script::Value& hero);  // a template says in a formula whom it suits
int64_t EngravingsLeft(const script::Table& row);  // of "tavern/extavern", today; each level of the smithy adds some
