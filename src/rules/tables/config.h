// Config tables by their names: "home/building" is the file "config/home/building.lua".
#pragma once
#include <functional>
#include <string>
#include <unordered_map>

#include "script/value.h"

script::Table ReadConfig(const std::string& name);        // no table when there is no such file
script::Table ReadNeededConfig(const std::string& name);  // reports a missing file and gives an empty table

// A table that is read when first asked for and kept for the run.
class ConfigTable {
  public:
    explicit ConfigTable(const char* name) : name_(name) {}
    const script::Table& Get();
    const script::Table* operator->() { return &Get(); }
    script::Value operator[](const script::Key& key) { return Get()[key]; }

  private:
    const char* name_;
    script::Table table_;
};

// One file per template, below one folder. A missing file is looked for again on the next call.
class Templates {
  public:
    using Prepare = std::function<void(int64_t id, script::Table& row)>;
    explicit Templates(const char* folder, Prepare prepare = {})
        : folder_(folder), prepare_(std::move(prepare)) {}
    script::Table Get(int64_t id);

    // The editor reads every template anew, so that what it has just exported counts.
    static inline bool keeps = true;

  private:
    const char* folder_;
    Prepare prepare_;
    std::unordered_map<int64_t, script::Table> rows_;
};
