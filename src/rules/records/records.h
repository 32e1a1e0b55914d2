// How models read the player's records. What is read is noted for the answers that are kept (kept.h).
#pragma once
#include "rules/managers.h"
#include "rules/records/record.h"
#include "rules/records/recordtable.h"

using RecordList = std::vector<RecordPtr>;

RecordPtr GetRecord(const char* tag, int64_t dataId);
RecordPtr OneRecord(const char* tag, const RecordFilter& filter = {});
RecordList AllRecords(const char* tag, const RecordFilter& filter = {});  // by dataId
RecordPtr NeedPlayer();                                                   // throws before the login
int64_t PlayerId();
// What a view or a function can't do without: a record of one of these tags, or the dataId of one of the first.
RecordPtr NeedRecord(const script::Args& args, size_t index, std::initializer_list<const char*> tags);
