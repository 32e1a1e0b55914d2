#pragma once
#include <vector>

#include "script/object.h"

// One record read through several: the first that has a field gives it; absent ones are left out.
script::ObjectPtr MergeInfo(std::vector<script::Value> layers);
