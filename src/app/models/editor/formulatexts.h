#pragma once
#include <string>

// Converts the functions in a table's text, which may be code or already texts, into texts. Records contain
// only data, and the game compiles such texts when it reads a table.
std::string WithFormulasAsTexts(const std::string& table);
