#pragma once
#include <map>
#include <optional>

#include "app/models/editor/templatelist.h"

// Texts of numbered tables by their numbers: "1.lua" is 1. An empty one says that the table was deleted.
using TableTexts = std::map<double, std::string>;

TableTexts TablesIn(const std::string& folder);
// Those of the program, without what the editor has exported for itself.
TableTexts GameTables(const TemplateKind& kind);
// One of them as it is without the tables that were changed in the editor.
std::optional<std::string> UneditedTable(const TemplateKind& kind, const std::string& file);

script::Table ReadGameTable(const TemplateKind& kind, double id, const std::string& text);
// Puts them into the list, in the order of their numbers, but for those that it has.
void TakeTables(TemplateList& list, const TableTexts& tables);
inline void TakeGameTables(TemplateList& list) { TakeTables(list, GameTables(list.kind)); }
