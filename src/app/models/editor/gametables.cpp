#include "app/models/editor/gametables.h"

#include <filesystem>

#include "app/models/editor/editor.h"
#include "app/models/editor/formulatexts.h"
#include "base/files.h"
#include "script/script.h"

using script::Table;

namespace {

double IdFromFileName(const std::string& file) {
    return file.ends_with(".lua") ? script::Value(file.substr(0, file.size() - 4)).Number(NAN) : NAN;
}

bool IsSameFolder(const std::string& one, const std::string& other) {
    const auto plain = [](const std::string& path) {
        return std::filesystem::path(path + "/").lexically_normal();
    };
    return plain(one) == plain(other);
}

// The folders in which the program finds the kind's tables, in search order. Tables
// in the work folder come first.
std::vector<std::string> GameFolders(const TemplateKind& kind) {
    std::vector<std::string> paths{TheEditor().m_sWorkPath + "res"}, folders;
    for (const std::string& path : base::TheFiles().SearchPaths())
        if (!IsSameFolder(path, paths[0])) paths.push_back(path);
    for (const std::string& path : paths)
        if (!IsSameFolder(path, TheEditor().m_sExportPath + "res"))
            folders.push_back(path + "/" + kind.TableFolder());
    return folders;
}

}  // namespace

TableTexts TablesIn(const std::string& folder) {
    TableTexts tables;
    for (const std::string& path : ListFilesIn(folder))
        if (const double id = IdFromFileName(std::filesystem::path(path).filename()); !std::isnan(id))
            tables[id] = base::Files::ReadPath(path).value_or("");
    return tables;
}

TableTexts GameTables(const TemplateKind& kind) {
    TableTexts tables;
    for (const std::string& folder : GameFolders(kind))
        tables.merge(TablesIn(folder));  // the first folder takes precedence
    return tables;
}

std::optional<std::string> UneditedTable(const TemplateKind& kind, const std::string& file) {
    const std::string edited = TheEditor().editedTables + kind.TableFolder();
    for (const std::string& folder : GameFolders(kind))
        if (!IsSameFolder(folder, edited))
            if (auto text = base::Files::ReadPath(folder + file)) return text;
    return std::nullopt;
}

Table ReadGameTable(const TemplateKind& kind, double id, const std::string& text) {
    const std::string name = kind.TableFolder() + TemplateKind::TableFile(id);
    Table record = script::Evaluate(WithFormulasAsTexts(text), name).AsTable();
    if (!record) throw script::Error(name + " contains no table");
    if (const script::Value own = record[kind.idField]; !own.IsNil() && own.Number() != id)
        record.Set(numberInTable, own);
    record.Set(kind.idField, id);
    if (kind.fromGame) kind.fromGame(record);
    return record;
}

void AddTables(TemplateList& list, const TableTexts& tables) {
    bool isChanged = false;
    for (const auto& [id, text] : tables) {
        if (text.empty() || list.Find(id)) continue;
        isChanged = true;
        list.Put(id, ReadGameTable(list.kind, id, text));
        const uint64_t sum = list.ChecksumOf(list.Find(id));
        list.fromTables[id] = {sum, sum};
    }
    if (isChanged) list.Sort();
}
