// Records that belong to another one: the schemas say by which field.
#pragma once
#include "rules/records/records.h"

RecordList ChildrenOf(const Record& parent, const char* tag);
