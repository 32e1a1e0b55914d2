#pragma once
#include <string>

namespace engine {
bool CopyToClipboard(const std::string& text);  // false where there is none
std::string ClipboardText();
}  // namespace engine
