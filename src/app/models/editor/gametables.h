#pragma once
#include <map>
#include <optional>

#include "app/models/editor/templatelist.h"

// Texts of numbered tables by id: "1.lua" is 1. An empty text means that the table was deleted.
using TableTexts = std::map<double, std::string>;

TableTexts TablesIn(const std::string& folder);
// The program's tables, without those that the editor has exported for itself.
TableTexts GameTables(const TemplateKind& kind);
// A table without the changes that were made in the editor.
std::optional<std::string> UneditedTable(const TemplateKind& kind, const std::string& file);

script::Table ReadGameTable(const TemplateKind& kind, double id, const std::string& text);
// Adds the tables to the list, sorted by id, except those that it already has.
void AddTables(TemplateList& list, const TableTexts& tables);
inline void AddGameTables(TemplateList& list) { AddTables(list, GameTables(list.kind)); }
