#pragma once
#include <string>

namespace engine {
bool CopyToClipboard(const std::string& text);  // false when there is no clipboard
std::string ClipboardText();
}  // namespace engine
