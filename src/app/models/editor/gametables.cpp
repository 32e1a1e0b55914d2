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

}  // namespace

void TakeGameTables(TemplateList& list) {
    std::string folder = std::string(list.kind.exportFolder).substr(std::string("res/").size());
    for (const std::string& file : base::TheFiles().List(folder)) {
        if (!file.ends_with(".lua")) continue;
        double id = script::Value(file.substr(0, file.size() - 4)).Number(NAN);
        if (std::isnan(id) || list.Find(id)) continue;
        Table record =
            script::Evaluate(WithFormulasAsTexts(base::TheFiles().Read(folder + file).value()), folder + file)
                .AsTable();
        record.Set(list.kind.idField, id);
        if (list.kind.fromGame) list.kind.fromGame(record);
        list.m_tByID[id] = record;
        list.m_nSeqID = std::max(list.m_nSeqID, id + 1);
    }
    list.m_tRecords.clear();
    for (const auto& [id, record] : list.m_tByID) list.m_tRecords.push_back(record);
}
