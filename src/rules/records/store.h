// Inside of the record store: parsed sync messages and the stores that they fill.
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
        std::optional<RecordFilter> filter;  // matching records go before the entries come
        std::vector<Entry> entries;
    };
    int serverIndex = 0;
    std::vector<std::pair<std::string, Changes>>
        tables;  // one for each tag, in the order of their first mention
    Changes& For(const std::string& tag, const RecordSchema* schema);
};

struct PlayerDataMgr::Store {
    std::map<std::string, std::unique_ptr<RecordTable>> tables;
    std::map<int, std::vector<ParsedSync>> held;  // by server index

    RecordTable* Find(const std::string& tag) const {
        auto found = tables.find(tag);
        return found == tables.end() ? nullptr : found->second.get();
    }
};
