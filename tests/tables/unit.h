// Arguments for formulas, with a unit that has every field that a formula may read.
#pragma once
#include "script/value.h"

namespace tables {

// A soldier stack and a hero in one: 40 of 50 soldiers are left, with 100 hit points each, and two friendly
// stacks stand beside it.
script::Table Unit(script::Table fields = script::Table::New());

// Returns the arguments that an effect of this kind passes to its formula `key`, in order.
std::vector<script::Value> Arguments(int kind, const std::string& key, double level,
                                     const script::Table& unit);

}  // namespace tables
