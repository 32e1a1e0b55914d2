// Data tables by name: "home/building" is the file "config/home/building.lua".
//
// A table is read on first use, cached and shared by all callers. Only a ConfigCompletion may modify it.
#pragma once
#include <functional>
#include <string>

#include "script/configrow.h"

script::Table Config(const std::string& name);  // a missing file is reported and returns an empty table
// For folders with one file per id. Returns a null table if there is no such file.
script::Table Config(const std::string& folder, int64_t id);

// The same for tables in data/columns: Config<config::barracks>().Rows(), Config<config::hero>(id).
template <class Row>
ConfigTable<Row> Config() {
    return Config(Row::tableName);
}
template <class Row>
Row Config(int64_t id) {
    return Config(Row::tableName, id);
}

// For tables that are a single row.
template <class Row>
Row SingleConfig() {
    return Config(Row::tableName);
}
// For folders whose files are lists: ConfigList<config::wartitle>(map).
template <class Row>
ConfigTable<Row> ConfigList(int64_t id) {
    return Config(Row::listsName, id);
}

// Adds derived data to a table, or to each file of a folder, directly after it was read.
struct ConfigCompletion {
    using Complete = void (*)(int64_t id, script::Table& table);
    ConfigCompletion(const char* name, Complete complete);
};

// False in the editor: it reads the files of a folder again on every call, so that new exports take effect.
inline bool cachesConfigRows = true;

void TranslateConfigs();  // after a change of language: updates the texts of all cached tables in place
void ForgetConfigs();  // clears the cache when the script state is closed
