// Internals of the record store: parsed sync messages and the stores they are applied to.
#pragma once
#include "rules/records/playerdatamgr.h"

struct PlayerDataMgr::ParsedSync {
    struct Entry {
        int64_t dataId;
        std::vector<Datum> values;
        bool deleted;
    };
    struct Changes {
        const RecordSchema* schema;
        std::optional<RecordFilter> filter;  // matching records are removed before the entries are added
        std::vector<Entry> entries;
    };
    int serverIndex = 0;
    // One entry per tag, in order of first occurrence.
    std::vector<std::pair<std::string, Changes>> tables;
    Changes& ChangesFor(const std::string& tag, const RecordSchema* schema);
};

struct PlayerDataMgr::Store {
    std::map<std::string, std::unique_ptr<RecordTable>> tables;
    std::map<int, std::vector<ParsedSync>> held;  // syncs that are held back, by server index

    RecordTable* Find(const std::string& tag) const {
        auto found = tables.find(tag);
        return found == tables.end() ? nullptr : found->second.get();
    }
};
