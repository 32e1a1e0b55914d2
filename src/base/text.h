// Plain work on texts.
#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace base {

void ReplaceAll(std::string& text, std::string_view from, std::string_view to);
void FillIn(std::string& text, const std::string& name, std::string_view value);  // wherever "{name}" stands
// What stands between the separators; nothing for an empty text, nor behind a separator at the end.
std::vector<std::string> Split(std::string_view text, char separator = ',');
bool IsAscii(std::string_view text);

}  // namespace base
