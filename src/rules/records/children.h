// Child records of a record. The schema says which field of the child holds the parent's dataId.
#pragma once
#include "rules/records/records.h"

RecordList ChildrenOf(const Record& parent, const TagName& tag);

// The same with the children's class: ChildrenOf<record::teamsoldier>(team)
template <class Kind>
PtrsTo<Kind> ChildrenOf(const Record& parent) {
    return AsKind<Kind>(ChildrenOf(parent, Kind::recordTag));
}
