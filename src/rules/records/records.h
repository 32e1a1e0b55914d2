// Functions with which models read the player's records. Every read is noted for cached answers (cached.h).
#pragma once
#include "record/names/player.h"
#include "rules/managers.h"
#include "rules/records/record.h"
#include "rules/records/typed.h"

using RecordList = std::vector<RecordPtr>;

RecordPtr GetRecord(const TagName& tag, int64_t dataId);
RecordPtr OneRecord(const TagName& tag, const RecordFilter& filter = {});
RecordList AllRecords(const TagName& tag, const RecordFilter& filter = {});  // by ascending dataId
PtrTo<record::player> PlayerRecord();  // throws before the login
int64_t PlayerId();
// Takes a required argument of a view or function: a record with one of these tags, or the dataId of a record
// with the first tag. Throws if it is missing.
RecordPtr RecordArgument(const script::Args& args, size_t index, std::initializer_list<const char*> tags);

// The same with the record's class (typed.h): OneRecord<record::team>({.pos = 1})
template <class Kind>
using PtrsTo = std::vector<PtrTo<Kind>>;
template <class Kind>
PtrsTo<Kind> AsKind(RecordList records) {
    PtrsTo<Kind> typed;
    typed.reserve(records.size());
    for (RecordPtr& record : records) typed.push_back(std::static_pointer_cast<Kind>(std::move(record)));
    return typed;
}

template <class Kind>
PtrTo<Kind> RecordArgument(const script::Args& args, size_t index) {
    return AsPtr<Kind>(RecordArgument(args, index, {Kind::recordTag}));
}
template <class Kind>
PtrTo<Kind> GetRecord(int64_t dataId) {
    return std::static_pointer_cast<Kind>(GetRecord(Kind::recordTag, dataId));
}
template <class Kind>
PtrTo<Kind> OneRecord(const typename Kind::Fields& fields = {}) {
    return std::static_pointer_cast<Kind>(OneRecord(Kind::recordTag, fields));
}
template <class Kind>
PtrsTo<Kind> AllRecords(const typename Kind::Fields& fields = {}) {
    return AsKind<Kind>(AllRecords(Kind::recordTag, fields));
}
