#include "rules/records/children.h"

#include "rules/records/playerdatamgr.h"

RecordList ChildrenOf(const Record& parent, const TagName& tag) {
    const auto child = parent.schema().children.find(tag);
    if (child == parent.schema().children.end()) return {};
    return AllRecords(tag, {{child->second, parent.dataId()}});
}
