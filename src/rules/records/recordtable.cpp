#include "rules/records/recordtable.h"

#include <algorithm>

size_t RecordTable::Hash::operator()(const Datum& datum) const {
    return datum.IsText() ? std::hash<std::string>()(datum.Text()) : std::hash<int64_t>()(datum.AsInt());
}

RecordTable::~RecordTable() {
    for (auto& [id, record] : records_) record->table_ = nullptr;
}

RecordPtr RecordTable::Find(int64_t dataId) const {
    auto found = records_.find(dataId);
    return found == records_.end() ? nullptr : found->second;
}

RecordTable::Index& RecordTable::IndexFor(int column) {
    for (auto& index : indexes_)
        if (index->column == column) return *index;
    auto index = std::make_unique<Index>(Index{column, {}});
    for (auto& [id, record] : records_) index->places[record->data_[column]][id] = record.get();
    indexes_.push_back(std::move(index));
    return *indexes_.back();
}

const std::map<int64_t, Record*>* RecordTable::Candidates(const RecordFilter& filter, bool& none) {
    const std::map<int64_t, Record*>* smallest = nullptr;
    for (const FieldValue& field : filter) {
        int column = schema_.IndexOf(field.name);
        if (column < 0) {
            if (field.name == "dataId") continue;
            none = true;
            return nullptr;
        }
        Index& index = IndexFor(column);
        auto found = index.places.find(field.value);
        if (found == index.places.end()) {
            none = true;
            return nullptr;
        }
        if (!smallest || found->second.size() < smallest->size()) smallest = &found->second;
    }
    return smallest;
}

bool RecordTable::Matches(const Record& record, const RecordFilter& filter) {
    for (const FieldValue& field : filter) {
        const Datum* datum = record.Find(field.name);
        if (datum ? !(*datum == field.value) : field.value.AsInt() != record.dataId()) return false;
    }
    return true;
}

void RecordTable::RemoveFromIndex(Index& index, const Record& record) {
    auto place = index.places.find(record.data_[index.column]);
    if (place == index.places.end()) return;
    place->second.erase(record.dataId());
    // Remove empty sets. They would pile up otherwise, because values such as times never occur again.
    if (place->second.empty()) index.places.erase(place);
}

std::vector<RecordPtr> RecordTable::Select(const RecordFilter& filter, size_t limit) {
    std::vector<RecordPtr> result;
    bool none = false;
    const auto* candidates = Candidates(filter, none);
    if (none) return result;
    if (const auto id = std::ranges::find(filter, "dataId", &FieldValue::name); id != filter.end()) {
        const RecordPtr record = Find(id->value.AsInt());
        if (record && Matches(*record, filter)) result.push_back(record);
        return result;
    }
    result.reserve(std::min(limit, candidates ? candidates->size() : records_.size()));
    if (candidates) {
        const bool allMatch = filter.size() == 1;
        for (const auto& [id, record] : *candidates) {
            if (result.size() == limit) break;
            if (allMatch || Matches(*record, filter))
                result.push_back(std::static_pointer_cast<Record>(record->shared_from_this()));
        }
    } else {
        for (const auto& [id, record] : records_) {
            if (result.size() == limit) break;
            result.push_back(record);
        }
    }
    return result;
}

uint64_t RecordTable::NextChangeNumber() {
    static uint64_t changes = 0;
    return ++changes;
}

void RecordTable::Add(const RecordPtr& record) {
    lastChangeNumber_ = NextChangeNumber();
    record->table_ = this;
    records_[record->dataId()] = record;
    for (auto& index : indexes_) index->places[record->data_[index->column]][record->dataId()] = record.get();
}

RecordPtr RecordTable::Remove(int64_t dataId) {
    auto found = records_.find(dataId);
    if (found == records_.end()) return nullptr;
    lastChangeNumber_ = NextChangeNumber();
    RecordPtr record = found->second;
    for (auto& index : indexes_) RemoveFromIndex(*index, *record);
    records_.erase(found);
    record->table_ = nullptr;
    return record;
}

void RecordTable::Assign(Record& record, std::vector<Datum> values) {
    lastChangeNumber_ = NextChangeNumber();
    for (auto& index : indexes_)
        if (!(record.data_[index->column] == values[index->column])) {
            RemoveFromIndex(*index, record);
            index->places[values[index->column]][record.dataId()] = &record;
        }
    Fill(record, std::move(values));
}

void RecordTable::Fill(Record& record, std::vector<Datum> values) {
    std::ranges::move(values, record.data_.get());
}

void RecordTable::Change(Record& record, int column, const Datum& value) {
    lastChangeNumber_ = NextChangeNumber();
    for (auto& index : indexes_)
        if (index->column == column) {
            RemoveFromIndex(*index, record);
            index->places[value][record.dataId()] = &record;
        }
    record.data_[column] = value;
}
