#include "rules/records/recordsource.h"

namespace {
RecordSource* current = nullptr;
}

RecordSource* ScopedRecordSource::Current() { return current; }
ScopedRecordSource::ScopedRecordSource(RecordSource& source) : outer_(std::exchange(current, &source)) {}
ScopedRecordSource::~ScopedRecordSource() { current = outer_; }
