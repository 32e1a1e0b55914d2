#include "rules/records/children.h"

#include "rules/records/playerdatamgr.h"

RecordList ChildrenOf(const Record& parent, const char* tag) {
    const RecordSchema* schema = GetManager<PlayerDataMgr>().Schema(tag);
    if (!schema || schema->bind.empty()) return {};
    return AllRecords(tag, {{schema->bind, parent.dataId()}});
}
