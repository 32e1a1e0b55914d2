#include "rules/tables/config.h"

#include <map>
#include <set>
#include <unordered_map>

#include "base/files.h"
#include "base/log.h"
#include "rules/tables/configlists.h"
#include "rules/tables/serialize.h"
#include "script/script.h"

namespace {

std::unordered_map<std::string, script::Table>& Read() {
    static std::unordered_map<std::string, script::Table> read;
    return read;
}

std::map<std::string, ConfigCompletion::Complete>& Completions() {
    static std::map<std::string, ConfigCompletion::Complete> completions;
    return completions;
}

std::set<std::string, std::less<>>& NamesOfLists() {
    static std::set<std::string, std::less<>> names;
    return names;
}

void RenumberRows(const std::string& name, script::Table table) {
    const std::string_view folder = std::string_view(name).substr(0, name.rfind('/'));
    if (!table || (!NamesOfLists().contains(name) && !NamesOfLists().contains(folder))) return;
    const std::vector<script::Entry> rows = table.Entries();
    if (rows.size() == static_cast<size_t>(table.Length())) return;
    for (const auto& [key, row] : rows)
        if (key.type() == script::Type::Number) table.Set(key.Number(), {});
    for (const auto& [key, row] : rows)
        if (key.type() == script::Type::Number) table.Append(row);
}

std::string FileOf(const std::string& name) { return "config/" + name + ".lua"; }

// Runs `work`, which processes a table. An exception is reported as a mistake in the table, and the program
// continues without the affected data.
void RunAndReportMistakes(const std::string& name, const std::function<void()>& work) try {
    work();
} catch (const std::exception& error) {
    printMismatch("%s: %s", FileOf(name), error.what());
}

script::Table LoadTable(const std::string& name) {
    script::Table table;
    RunAndReportMistakes(name, [&] {
        table = Serialize.ReadFile(FileOf(name)).AsTable();
        RenumberRows(name, table);
        script::CompileFormulas(table, FileOf(name));
    });
    return table;
}

void Complete(const std::string& name, int64_t id, script::Table& table) {
    if (auto found = Completions().find(name); found != Completions().end())
        RunAndReportMistakes(name, [&] { found->second(id, table); });
}

}  // namespace

script::Table Config(const std::string& name) {
    if (auto found = Read().find(name); found != Read().end()) return found->second;
    script::Table table = LoadTable(name);
    if (!table) {
        printMismatch("config/%s.lua data template not exist", name);
        table = script::Table::New();
        const std::string file = FileOf(name);
        // The file exists but can't be read, for example because too many files are open. The empty table
        // isn't cached, so the next call tries again.
        if (base::TheFiles().Exists(file) && !base::TheFiles().Read(file)) return table;
    }
    Complete(name, 0, table);
    return Read()[name] = table;
}

script::Table Config(const std::string& folder, int64_t id) {
    const std::string name = folder + "/" + std::to_string(id);
    if (auto found = Read().find(name); found != Read().end() && cachesConfigRows) return found->second;
    script::Table row = LoadTable(name);
    if (!row) return row;  // not cached: the next call looks for the file again
    Complete(folder, id, row);
    return Read()[name] = row;
}

ConfigLists::ConfigLists(std::initializer_list<const char*> names) {
    NamesOfLists().insert(names.begin(), names.end());
}

ConfigCompletion::ConfigCompletion(const char* name, Complete complete) { Completions()[name] = complete; }

void TranslateConfigs() {
    auto translate = Serialize.stringConvertFunc ? Serialize.stringConvertFunc
                                                 : [](const std::string& text) { return text; };
    // The texts in place are already translated, so the source files are read again.
    for (const auto& [name, table] : Read())
        if (auto text = base::TheFiles().Read(FileOf(name)))
            RunAndReportMistakes(name, [&, &name = name, &table = table] {
                const script::Table source = script::Evaluate(*text, FileOf(name)).AsTable();
                RenumberRows(name, source);
                script::ConvertTexts(source, table, translate);
                // ConvertTexts() has replaced compiled formulas that contain translatable text by their
                // source, so compile them again.
                script::CompileFormulas(table, FileOf(name));
            });
}

void ForgetConfigs() { Read().clear(); }
