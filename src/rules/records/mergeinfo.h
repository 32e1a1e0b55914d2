#pragma once
#include <vector>

#include "script/object.h"

// Combines several records into one. Each field is read from the first record that has it; nil entries are
// skipped.
script::ObjectPtr MergeInfo(const std::vector<script::Value>& layers);
