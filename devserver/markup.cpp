#include "devserver/markup.h"

#include "base/markup.h"
#include "devserver/lord.h"
#include "row/own.h"
#include "rules/social/writtentext.h"

namespace dev {

std::string Markup(const std::string& source, const std::vector<PlaceholderValue>& places) {
    if (places.empty()) return base::EscapeMarkup(source);
    std::string pairs;
    for (const PlaceholderValue& place : places) {
        std::string value = base::EscapeMarkup(place.value);
        std::replace(value.begin(), value.end(), ':', ' ');  // ":" separates the pairs
        pairs += (pairs.empty() ? "" : ":") + place.place + "=" + value;
    }
    return base::EscapeMarkup(source) + "<rep val=\"" + pairs + "\"/>";
}

std::string MarkServerText(const std::string& text) { return IsServerText(text) ? text : text + "<rep/>"; }

std::string SanitizeText(Lord& lord, const std::string& text) {
    if (lord.FindOne<row::played>()) return MarkServerText(text);
    if (!IsServerText(text)) return text;
    std::string harmless;
    for (const char letter : text) harmless += letter == '<' ? "＜" : std::string(1, letter);
    return harmless;
}

}  // namespace dev
