#include "app/models/editor/templateconvertor.h"

#include <filesystem>

#include "app/models/editor/convert/hooks.h"
#include "app/models/editor/convert/sheetrows.h"
#include "app/models/editor/convert/workbook.h"
#include "app/models/editor/editor.h"
#include "base/files.h"
#include "base/format.h"
#include "base/log.h"
#include "base/text.h"
#include "rules/tables/serialize.h"
#include "rules/tables/settings.h"
#include "script/deepcopy.h"
#include "script/json.h"
#include "script/script.h"

using script::Table;
using script::Value;

namespace {

const ManagerClass<TemplateConvertor> templateConvertor{"editor.templateconvertor"};

// Replaces "{name}" in the entry's texts, at any depth.
void FillPlaceholders(Table entry, const Table& names) {
    for (const auto& [key, value] : entry.Entries()) {
        if (const Table inner = value.AsTable()) FillPlaceholders(inner, names);
        if (value.type() != script::Type::Text) continue;
        std::string text = value.RawText();
        for (const auto& [name, filling] : names.Entries())
            base::ReplacePlaceholder(text, name.Text(), filling.Text());
        entry.Set(AsKey(key), text);
    }
}

std::string ConfigRoot() { return TheEditor().m_sExportPath + "res/config/"; }

// Folders that a configuration may use as placeholders, e.g. "{here}", unless it defines the name itself.
// This allows one work folder to serve several copies of the game's sources.
std::map<std::string, std::string> FolderPlaceholders() {
    const Editor& editor = TheEditor();
    return {{"here", editor.m_sConfigPath + "xlsconvert/"},
            {"export", editor.m_sExportPath},
            {"game", editor.editedTables.empty() ? editor.m_sExportPath + "res/" : editor.editedTables}};
}

// Turns a table literal into a script that returns the table.
std::string AsScript(const std::string& literal) { return "local tmpls = " + literal + " return tmpls"; }

}  // namespace

void TemplateConvertor::LoadConfig(const std::vector<std::string>& files) {
    config = Table::New();
    for (const std::string& file : files) {
        std::optional<std::string> text = base::Files::ReadPath(file);
        if (!text) throw script::Error("can't read " + file);
        base::ReplaceAll(*text, SettingText("DEVELOPER_FOLDER"), SettingText("DEVELOPER_FOLDER_HERE"));
        const Table names = script::ReadJson(*text, file).AsTable().Sub("extraRepKey");
        for (const auto& [place, path] : FolderPlaceholders())
            if (!names.Has(place) && !config.Sub("extraRepKey").Has(place))
                base::ReplacePlaceholder(*text, place, path);
        script::Merge(config, script::ReadJson(*text, file).AsTable());
    }
}

std::string TemplateConvertor::ReplaceOutPath(const std::string& path) const {
    std::string replaced = path;
    for (const auto& [from, to] : config.Sub("outPathRep").Entries()) {
        if (path.find(from.Text()) == std::string::npos) continue;
        base::ReplaceAll(replaced, from.Text(), to.Text());
        break;
    }
    return replaced;
}

void TemplateConvertor::WriteStringToFile(const std::string& path, const std::string& text) const {
    if (changes_)
        changes_->Write(ReplaceOutPath(path), text);
    else
        WriteEditorFile(ReplaceOutPath(path), text);
}

void TemplateConvertor::removeDirectory(const std::string& path) const {
    if (changes_)
        changes_->Remove(ReplaceOutPath(path));
    else
        base::Files::RemovePath(ReplaceOutPath(path));
}

std::optional<std::string> TemplateConvertor::Read(const std::string& path) const {
    return changes_ ? changes_->Read(path) : base::Files::ReadPath(path);
}

std::vector<std::string> TemplateConvertor::List(const std::string& folder) const {
    return changes_ ? changes_->List(folder) : ListFilesIn(folder);
}

std::string TemplateConvertor::DataFileOf(const std::string& path) const {
    return changes_ ? changes_->DataFileOf(path) : path;
}

void TemplateConvertor::Convert() {
    ForgetDrops();
    ForgetTaskChapters();
    changes_ = std::make_unique<FileChanges>();
    try {
        ConvertAll();
    } catch (...) {
        changes_ = nullptr;
        throw;
    }
    const auto changes = std::move(changes_);
    changes->Apply();
    base::TheFiles().ForgetFoundPaths();
    printInfo("convert complete");
}

void TemplateConvertor::ConvertAll() const {
    std::vector<std::string> files;
    for (const script::Entry& entry : config.Sub("xlsConvertPath").Entries()) {
        const std::string folder = entry.value["xlsOutPath"].Text();
        ConvertWorkbooks(entry.value["xlsPath"].Text(), folder, config.Text("sheetName"),
                         config.Text("strColumn"));
        for (const std::string& file : ListFilesIn(folder)) files.push_back(file);
    }
    for (const std::string& file : files) ConvertTable(file);
    for (const script::Entry& entry : config.Sub("extraConvert").Entries())
        ConvertExtraTables(entry.value.AsTable());
    RunInitPasses();
}

namespace {

// Throws if the path leads out of its folder. Paths are built from texts in cells and rules.
void CheckInsideFolder(const std::string& path, const std::string& table) {
    for (const auto& part : std::filesystem::path(path))
        if (part == ".." || part == "/")
            throw script::Error(base::Format("table %s: the path %s leads out of its folder", table, path));
}

}  // namespace

void TemplateConvertor::ConvertTable(const std::string& file) const {
    printInfo("convert lua file %s", file);
    const std::filesystem::path path(file);
    if (path.extension() != ".lua" || path.stem().string().find(".lua") != std::string::npos) return;
    const Table rule = config.Sub("divideRule").Sub(path.stem().string());
    if (!rule) return void(RunDataFile(file));  // its rows aren't needed, but the file must be valid
    const Table rows = ReadRequiredDataFile(file);
    NamePlacesInErrors(file, [&] {
        if (!rule.Has("rules")) return WriteTable(file, rows, rule);
        for (const script::Entry& one : rule.Sub("rules").Entries())
            WriteTable(file, rows, one.value.AsTable());
    });
}

void TemplateConvertor::WriteTable(const std::string& file, const Table& rows, const Table& rule) const {
    if (rule.Has("initfunc")) FindDivideHook(rule.Text("initfunc"))(rows, config.Text("xlsOutPath"));
    const std::string name = std::filesystem::path(file).stem(), folder = ConfigRoot() + rule.Text("outpath"),
                      column = rule.Text("divideby");
    CheckInsideFolder(rule.Text("outpath"), name);
    if (column.empty())
        return changes_->Write(ReplaceOutPath(folder + name + ".lua"), Serialize.serialize(rows), file);
    // The table's folder is deleted and written again. Without a folder of its own, this would delete all
    // other tables.
    if (std::filesystem::path(rule.Text("outpath")).lexically_normal().relative_path().empty() ||
        rule.Text("outpath").starts_with("."))
        throw script::Error(
            base::Format("table %s is divided by %s, so it needs its own outpath", name, column));
    std::map<std::string, Table> records;
    for (const script::Entry& entry : rows.Entries()) {
        const Table row = entry.value.AsTable();
        const std::string key = row.Text(column);
        if (key.empty()) {
            printInfo("a row without %s in table %s", column, name);
            continue;
        }
        if (key.find('/') != std::string::npos || key.starts_with('.'))
            throw script::Error(base::Format("table %s: %s can't be used as a file name", name, key));
        Table& record = records[key];
        if (!rule.IsTrue("iskey")) {
            if (!record) record = Table::New();
            record.Append(row);
        } else if (record) {
            printInfo("duplicated key column %s in table %s", key, name);
        } else {
            record = row;
        }
    }
    if (records.empty() && !rows.Entries().empty())
        throw script::Error(
            base::Format("table %s can't be divided by %s: it has no such column", name, column));
    removeDirectory(folder);
    for (const auto& [key, record] : records)
        WriteStringToFile(folder + key + ".lua", Serialize.serialize(record));
}

void TemplateConvertor::ConvertExtraTables(const Table& entry) const {
    FillPlaceholders(entry, config.Sub("extraRepKey"));
    const std::string input = entry.Text("inPath"), output = entry.Text("outPath");
    printInfo("extraConvert %s", input);
    const std::vector<std::string> files = List(input);
    if (files.empty() && !std::filesystem::is_directory(input)) return ConvertExtraFile(input, output, entry);
    for (const std::string& file : files) {
        if (file.find(".lua") == std::string::npos) continue;
        printInfo("extraConvert %s", file);
        std::string target = output.empty() ? "" : file;
        base::ReplaceAll(target, input, output);
        ConvertExtraFile(file, target, entry);
    }
}

void TemplateConvertor::ConvertExtraFile(const std::string& file, const std::string& output,
                                         const Table& entry) const {
    Value data = RunDataFile(file);
    if (const Table rows = data.AsTable()) NamePlacesInErrors(file, [&] { CheckCells(rows); });
    bool hasData = !data.IsNil();  // a later step may turn nil into an empty table
    for (const script::Entry& step : entry.Sub("opt").Entries()) {
        const std::string hook = step.value["require"].Text();
        printInfo("try opt %s", hook);
        const Table parameters = step.value["param"].AsTable();
        NamePlacesInErrors(file,
                           [&] { data = FindExtraStep(hook)(data, parameters ? parameters : Table::New()); });
        hasData = hasData && !data.IsNil();
    }
    if (output.empty() || !hasData) return;
    const std::string literal = Serialize.serialize(data);
    WriteStringToFile(output, entry.IsTrue("haveReturn") ? AsScript(literal) : literal);
}

// Applies the hooks in "initConfig" to tables that this conversion has already written.
void TemplateConvertor::RunInitPasses() const {
    for (const auto& [file, pass] : config.Sub("initConfig").Entries()) {
        printInfo("initConfig %s", file.Text());
        const Table data = ReadRequiredDataFile(ConfigRoot() + file.Text());
        if (const std::string hook = pass.AsTable().Text("initfunc"); !hook.empty()) {
            printInfo("try func %s", hook);
            NamePlacesInErrors(ConfigRoot() + file.Text(),
                               [&] { FindDivideHook(hook)(data, config.Text("xlsOutPath")); });
        }
        WriteStringToFile(ConfigRoot() + file.Text(), Serialize.serialize(data));
    }
}
