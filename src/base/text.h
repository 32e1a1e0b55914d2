// Functions for strings.
#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace base {

void ReplaceAll(std::string& text, std::string_view from, std::string_view to);
void ReplacePlaceholder(std::string& text, const std::string& name,
                        std::string_view value);  // replaces every "{name}"
// The parts between the separators. An empty text has none, and a separator at the end adds none.
std::vector<std::string> Split(std::string_view text, char separator = ',');
bool IsAscii(std::string_view text);

}  // namespace base
