#include "rules/records/recordsource.h"

namespace {
RecordSource* current = nullptr;
}

RecordSource* ReadsFrom::Current() { return current; }
ReadsFrom::ReadsFrom(RecordSource& source) : outer_(std::exchange(current, &source)) {}
ReadsFrom::~ReadsFrom() { current = outer_; }
