// Child records of a record. The schema says which field of the child holds the parent's dataId.
#pragma once
#include "rules/records/records.h"

RecordList ChildrenOf(const Record& parent, const char* tag);
