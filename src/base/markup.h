// A lenient parser for HTML-like markup. It accepts both kinds of quotes and unclosed elements, and knows
// five entities. White space is kept. Every input gives a tree.
#pragma once
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace base {

struct MarkupNode {
    std::string name;  // empty for a text piece
    std::string text;
    std::map<std::string, std::string, std::less<>> attributes;
    std::vector<MarkupNode> children;

    std::string_view Attribute(std::string_view name, std::string_view fallback = {}) const;
};

MarkupNode ReadMarkup(std::string_view text);  // the root has no name and no text
std::string EscapeMarkup(std::string_view text);  // makes players' text safe to insert as plain text

}  // namespace base
