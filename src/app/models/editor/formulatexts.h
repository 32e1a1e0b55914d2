#pragma once
#include <string>

// A table's text with the functions that stand in it as code, or as texts already, as texts: records hold data alone, and the
// game compiles such texts when it reads a table.
std::string WithFormulasAsTexts(const std::string& table);
