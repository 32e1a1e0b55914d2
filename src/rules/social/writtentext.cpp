#include "rules/social/writtentext.h"

#include <algorithm>

#include "base/markup.h"
#include "rules/tables/localization.h"

namespace {

bool HasVariants(const base::MarkupNode& node) {
    return node.name == "lang" || node.name == "rep" || std::ranges::any_of(node.children, HasVariants);
}

}  // namespace

bool IsServerText(const std::string& text) { return HasVariants(base::ReadMarkup(text)); }

std::string TranslateServerText(const std::string& text) {
    return IsServerText(text) ? localization.GetHtmlDesc(text) : text;
}
