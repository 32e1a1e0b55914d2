// Arguments that formula texts get, with a unit that has every field they may read.
#pragma once
#include "script/value.h"

namespace tables {

// A soldier stack and a hero in one: 50 soldiers with 100 hit points each, two troops beside it.
script::Table Unit(script::Table fields = script::Table::New());

// What an effect kind passes to its formula `key`, in its order.
std::vector<script::Value> Arguments(int kind, const std::string& key, double level,
                                     const script::Table& unit);

}  // namespace tables
