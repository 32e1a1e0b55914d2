#include "app/debug/datarows.h"

#include "base/format.h"
#include "rules/records/playerdatamgr.h"

DataRows::DataRows() {
    auto& store = GetManager<PlayerDataMgr>();
    for (const std::string& name : store.Tags()) tags_.push_back({name, store.GetPlayerDataAll(name)});
    std::sort(tags_.begin(), tags_.end(), [](const Tag& a, const Tag& b) { return a.name < b.name; });
    Build();
}

void DataRows::Build() {
    rows_.clear();
    for (size_t i = 0; i < tags_.size(); ++i) {
        const Tag& tag = tags_[i];
        int index = static_cast<int>(i);
        rows_.push_back({index, tag.name, nullptr, base::Format("%s (%d)", tag.name, tag.records.size())});
        if (!tag.open) continue;
        for (const RecordPtr& record : tag.records)
            rows_.push_back({index, tag.name, record, base::Format("  %d", record->dataId())});
    }
}

bool DataRows::TapRow(size_t row) {
    if (rows_.at(row).record) return true;
    Tag& tag = tags_[rows_[row].tag];
    tag.open = !tag.open;
    Build();
    return false;
}

Datum ParseDatum(const RecordSchema::Column& column, const std::string& text) {
    if (column.isText) return text;
    double number = script::Value(text).Number();
    if (base::NumberText(number) != text)
        throw std::runtime_error("input " + text + " can't convert to number");
    return number;
}
