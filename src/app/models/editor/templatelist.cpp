#include "app/models/editor/templatelist.h"

#include <algorithm>
#include <filesystem>

#include "app/models/editor/editor.h"
#include "app/models/editor/gametables.h"
#include "app/models/editor/serialize.h"
#include "base/files.h"
#include "base/log.h"
#include "rules/tables/serialize.h"
#include "script/deepcopy.h"
#include "script/script.h"

using script::Table;
using script::Value;

void RemoveElement(Table list, int index) {
    for (int i = index, count = list.Length(); i <= count; ++i) list.Set(i, list[i + 1]);
}

namespace {

// Lists are data: nothing in them is run.
Table ReadList(const std::string& path, const std::string& text, bool escaped) {
    std::string fault = "it holds no list";
    try {
        Table list = (escaped ? editor::unserialize(text) : script::ReadLiteral(text)).AsTable();
        if (list) return list;
        script::ReadLiteral(text);
    } catch (const script::Error& error) {
        fault = error.what();
    }
    throw script::Error(path + ": " + fault);
}

}  // namespace

void TemplateList::Load() {
    configFile = TheEditor().m_sConfigPath + kind.configFolder + "config.lua";
    auto text = base::Files::ReadPath(configFile);
    if (!text) WriteEditorFile(configFile, *(text = "{}"));
    isNew = *text == "{}";
    Table read = ReadList(configFile, *text, kind.escaped);
    for (int row = 1; row <= read.Length(); ++row) {
        Table record = read.Sub(row);
        Value id = record ? record[kind.idField] : Value();
        if (id.type() != script::Type::Number)
            throw script::Error(base::Format("%s, row %d: the field %s holds %s, not a number", configFile,
                                             row, kind.idField, id.Text()));
        if (kind.hasResid && !record.Has("resid")) record.Set("resid", id);
        m_tRecords.push_back(record);
        m_tByID[id.Number()] = record;
        m_nSeqID = std::max(m_nSeqID, id.Number() + 1);
    }
}

Table TemplateList::Add() {
    Table record = kind.make();
    record.Set(kind.idField, m_nSeqID);
    if (kind.hasResid) record.Set("resid", m_nSeqID);
    m_tRecords.push_back(record);
    m_tByID[m_nSeqID++] = record;
    NotifyEditor(kind.listChanged);
    return record;
}

void TemplateList::Del(double id) {
    if (id == 0) return;
    auto found = std::find_if(m_tRecords.begin(), m_tRecords.end(),
                              [&](const Table& record) { return record.Number(kind.idField) == id; });
    if (found != m_tRecords.end()) m_tRecords.erase(found);
    m_tByID.erase(id);
    NotifyEditor(kind.listChanged);
}

void TemplateList::ChangeSel(double id) {
    if (m_nSelID == id) return;
    m_nSelID = id;
    auto tell = [this] { NotifyEditor(kind.selectionChanged); };
    selecting ? selecting(tell) : tell();
}

bool TemplateList::ChangeID(double former, double id) {
    Table record = Find(former);
    if (!record || m_tByID.contains(id)) return false;
    record.Set(kind.idField, id);
    m_tByID.erase(former);
    m_tByID[id] = record;
    m_nSeqID = std::max(m_nSeqID, id + 1);
    return true;
}

Table TemplateList::Find(double id) const {
    auto found = m_tByID.find(id);
    return found == m_tByID.end() ? Table() : found->second;
}

std::vector<Value> TemplateList::Ids() const {
    std::vector<Value> ids;
    for (const auto& [id, record] : m_tByID) ids.emplace_back(id);
    return ids;
}

std::string TemplateList::NameOf(const Table& record) const {
    return kind.describe ? kind.describe(record) : record.Text("name");
}

std::string TemplateList::Described(const Value& id) const {
    Table record = Find(id.Number());
    return id.Text() + (record ? "  " + NameOf(record) : "");
}

TemplateField ChoiceFrom(TemplateList& (*list)(), const char* name, bool several) {
    return {.name = name,
            .type = several ? "array" : "number",
            .issel = !several,
            .listfunc = [list] { return list().Ids(); },
            .nameOf = [list](const Value& id) { return list().Described(id); }};
}

std::string TemplateList::Written(const Table& value) const {
    return kind.escaped ? *editor::serialize(value) : Serialize.serialize(value);
}

void TemplateList::SaveList() const {
    WriteEditorFile(configFile, Written(Table::List({m_tRecords.begin(), m_tRecords.end()})));
}

std::map<std::string, std::string> TemplateList::Tables() const {
    std::map<std::string, std::string> files;
    for (const auto& [id, record] : m_tByID) {
        Table table = record;
        if (kind.toGame) kind.toGame(table = DeepCopy(record).AsTable());
        files[Value(id).Text() + ".lua"] = Written(table);
    }
    return files;
}

std::string TemplateList::EditedFolder() const {
    const std::string& root = TheEditor().editedTables;
    return root.empty() ? root
                        : root + std::string(kind.exportFolder).substr(std::string_view("res/").size());
}

void TemplateList::TakeAsGames() {
    ofGame_ = inSources_ = Tables();
    for (const std::string& file : EditorFiles(EditedFolder()))
        ofGame_.erase(std::filesystem::path(file).filename());
}

void TemplateList::ExportToClient() {
    const std::string folder = TheEditor().m_sExportPath + kind.exportFolder;
    const std::map<std::string, std::string> files =
        Tables();  // every text is made before the former files go
    base::Files::RemovePath(folder);
    for (const auto& [name, text] : files) WriteEditorFile(folder + name, text);
    if (!EditedFolder().empty()) ChangeSources(files);
    base::TheFiles().Purge();
}

// Others work on the sources while the editor is open: what isn't changed here stays as it is there.
void TemplateList::ChangeSources(const std::map<std::string, std::string>& files) {
    const std::string edited = EditedFolder();
    auto has = [](const auto& texts, const auto& file) {
        auto found = texts.find(file.first);
        return found != texts.end() && found->second == file.second;
    };
    for (const auto& file : files) {
        if (has(inSources_, file)) continue;
        if (has(ofGame_, file))
            base::Files::RemovePath(edited + file.first);
        else
            WriteEditorFile(edited + file.first, file.second);
    }
    std::vector<std::string> deleted;
    for (const auto& [name, text] : inSources_)
        if (!files.contains(name)) deleted.push_back(name);
    for (const std::string& name : deleted) base::Files::RemovePath(edited + name);
    for (const std::string& name : GameTables(kind))
        if (std::ranges::find(deleted, name) != deleted.end())
            WriteEditorFile(edited + name, "");  // hides the game's own
    inSources_ = files;
}

void TemplateEditor::Save() {
    list.SaveList();
    list.ExportToClient();
}
