#include "base/clock.h"
#include "base/log.h"
#include "native/netmsg.h"
#include "rules/records/typed.h"
#include "rules/records/store.h"

PlayerDataMgr::ParsedSync::Changes& PlayerDataMgr::ParsedSync::ChangesFor(const std::string& tag,
                                                                          const RecordSchema* schema) {
    for (auto& [name, changes] : tables)
        if (name == tag) return changes;
    return tables.emplace_back(tag, Changes{schema, {}, {}}).second;
}

PlayerDataMgr::ParsedSync PlayerDataMgr::Parse(const TqrNetMsg& message, bool byFilter) const {
    ParsedSync sync;
    sync.serverIndex = static_cast<int>(message.ReadLLong() & 0xFF);
    auto table = [&]() -> ParsedSync::Changes& {
        std::string tag = message.ReadString();
        auto structtag = static_cast<uint32_t>(message.ReadLLong());
        const RecordSchema* schema = Schema(tag);
        if (!schema || schema->structtag != structtag)
            throw std::runtime_error(
                base::Format("client data struct %s wrong, stop sync data! ", tag) +
                (schema ? base::Format("its structtag is %d, not %d", schema->structtag, structtag)
                        : "there is no such record"));
        return sync.ChangesFor(tag, schema);
    };
    auto readRecords = [&](ParsedSync::Changes& changes) {
        int count = message.ReadCount();
        changes.entries.reserve(changes.entries.size() + count);
        for (int i = 0; i < count; ++i) {
            ParsedSync::Entry entry{message.ReadLLong(), {}, false};
            entry.values.reserve(changes.schema->columns.size());
            for (const RecordSchema::Column& column : changes.schema->columns) {
                if (column.isText) {
                    entry.values.emplace_back(message.ReadStringView());
                } else {
                    // Integers are read as integers, so that large ids stay exact.
                    entry.values.push_back(message.ReadDatum<Datum>());
                }
            }
            changes.entries.push_back(std::move(entry));
        }
    };
    for (int n = message.ReadCount(); n > 0; --n) {
        ParsedSync::Changes& changes = table();
        if (byFilter) {
            int64_t fields = message.ReadLLong();
            if (fields >= 0) changes.filter.emplace();
            for (; fields > 0; --fields) {
                std::string name = message.ReadString();
                bool isNumber = message.ReadLLong() == 1;
                changes.filter->push_back(
                    {name, isNumber ? message.ReadDatum<Datum>() : Datum(message.ReadString())});
            }
        }
        readRecords(changes);
    }
    if (byFilter) return sync;
    for (int n = message.ReadCount(); n > 0; --n) {
        ParsedSync::Changes& changes = table();
        for (int d = message.ReadCount(); d > 0; --d)
            changes.entries.push_back({message.ReadLLong(), {}, true});
    }
    return sync;
}

void PlayerDataMgr::OnSyncData(const TqrNetMsg& message) { Receive(message, false); }
void PlayerDataMgr::OnSyncDataByFilter(const TqrNetMsg& message) { Receive(message, true); }

void PlayerDataMgr::Receive(const TqrNetMsg& message, bool byFilter) {
    ParsedSync sync;
    try {
        sync = Parse(message, byFilter);
    } catch (const std::exception& error) {
        return printError("%s", error.what());  // a broken message is ignored as a whole
    }
    if (IsDataCache(sync.serverIndex)) {
        swap_->held[sync.serverIndex].push_back(std::move(sync));
        return;
    }
    Apply(sync);
    NotifyChange();
}

void PlayerDataMgr::Apply(ParsedSync& sync) {
    double start = base::TheClock().MonotonicTime();
    std::vector<std::pair<std::string, size_t>> counts;
    for (auto& [tag, changes] : sync.tables) {
        auto& place = swap_->tables[tag];
        if (!place) place = std::make_unique<RecordTable>(*changes.schema);
        RecordTable& table = *place;
        std::map<int64_t, RecordPtr> aside;
        if (changes.filter)
            for (const RecordPtr& record : table.Select(*changes.filter)) {
                table.Remove(record->dataId());
                aside[record->dataId()] = record;
                Announce(tag, record->dataId(), nullptr);
            }
        counts.emplace_back(tag, aside.size() + changes.entries.size());
        for (ParsedSync::Entry& entry : changes.entries) {
            if (entry.deleted) {
                if (logFields) printInfo("del Data %s id %s", tag, entry.dataId);
                if (table.Remove(entry.dataId)) Announce(tag, entry.dataId, nullptr);
                continue;
            }
            RecordPtr record = table.Find(entry.dataId);
            if (record) {
                table.Assign(*record, std::move(entry.values));
            } else {
                // If the filter has just removed this record, its object is used again. Views that hold the
                // object then see the new values.
                auto former = aside.find(entry.dataId);
                record = former != aside.end() ? former->second : MakeRecord(*changes.schema, entry.dataId);
                table.Fill(*record, std::move(entry.values));
                table.Add(record);
            }
            if (logFields) {
                printInfo("add Data %s id %s", tag, entry.dataId);
                for (const RecordSchema::Column& column : changes.schema->columns) {
                    const std::string value = record->Get(column.name).AsValue().Text();
                    // Log only the length of texts, since players send this log to support.
                    printInfo("column %s value %s", column.name,
                              column.isText ? base::Format("(%d bytes)", value.size()) : value);
                }
            }
            Announce(tag, entry.dataId, record);
        }
    }
    double seconds = base::TheClock().MonotonicTime() - start;
    if (seconds <= 1) return;
    base::ReportBug(base::Format("OnSyncData use long time %d", seconds));
    for (const auto& [tag, count] : counts)
        base::ReportBug(base::Format("data %s changed amt %d", tag, count));
}
