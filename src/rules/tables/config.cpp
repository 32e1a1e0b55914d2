#include "rules/tables/config.h"

#include "base/log.h"
#include "rules/tables/serialize.h"

script::Table ReadConfig(const std::string& name) { return Serialize.ReadTable("config/" + name + ".lua"); }

script::Table ReadNeededConfig(const std::string& name) {
    if (script::Table table = ReadConfig(name)) return table;
    printError("config/%s.lua data template not exist", name);
    return script::Table::New();
}

const script::Table& ConfigTable::Get() {
    if (!table_) table_ = ReadNeededConfig(name_);
    return table_;
}

script::Table Templates::Get(int64_t id) {
    if (auto found = rows_.find(id); found != rows_.end()) return found->second;
    script::Table row = ReadConfig(std::string(folder_) + "/" + std::to_string(id));
    if (!row) return row;
    if (prepare_) prepare_(id, row);
    if (!keeps) return row;
    return rows_.emplace(id, row).first->second;
}
