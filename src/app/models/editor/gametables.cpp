#include "app/models/editor/gametables.h"

#include <regex>

#include "base/files.h"
#include "script/script.h"

using script::Table;

namespace {

// Some tables hold formulas as code. Records hold them as texts, which the game compiles when it reads a
// table.
std::string WithFormulasAsTexts(const std::string& text) {
    static const std::regex formula(R"(=(function\b[^"]*?\bend)(?=[,}\n]))");
    return std::regex_replace(text, formula, "=\"$1\"");
}

std::string FolderOf(const TemplateKind& kind) {
    return std::string(kind.exportFolder).substr(std::string("res/").size());
}
double NumberOf(const std::string& file) {
    return file.ends_with(".lua") ? script::Value(file.substr(0, file.size() - 4)).Number(NAN) : NAN;
}

}  // namespace

std::vector<std::string> GameTables(const TemplateKind& kind) {
    std::vector<std::string> files = base::TheFiles().List(FolderOf(kind));
    std::erase_if(files, [](const std::string& file) { return std::isnan(NumberOf(file)); });
    return files;
}

void TakeGameTables(TemplateList& list) {
    const std::string folder = FolderOf(list.kind);
    for (const std::string& file : GameTables(list.kind)) {
        const double id = NumberOf(file);
        const std::string text = base::TheFiles().Read(folder + file).value();
        if (text.empty() || list.Find(id)) continue;
        Table record = script::Evaluate(WithFormulasAsTexts(text), folder + file).AsTable();
        record.Set(list.kind.idField, id);
        if (list.kind.fromGame) list.kind.fromGame(record);
        list.m_tByID[id] = record;
        list.m_nSeqID = std::max(list.m_nSeqID, id + 1);
    }
    list.m_tRecords.clear();
    for (const auto& [id, record] : list.m_tByID) list.m_tRecords.push_back(record);
}
