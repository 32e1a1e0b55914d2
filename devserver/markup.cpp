#include "devserver/markup.h"

#include "base/markup.h"
#include "devserver/lord.h"
#include "rules/social/writtentext.h"

namespace dev {

std::string Markup(const std::string& source, const std::vector<Filled>& places) {
    if (places.empty()) return base::EscapeMarkup(source);
    std::string pairs;
    for (const Filled& place : places) {
        std::string value = base::EscapeMarkup(place.value);
        std::replace(value.begin(), value.end(), ':', ' ');  // ":" separates the pairs
        pairs += (pairs.empty() ? "" : ":") + std::string(place.place) + "=" + value;
    }
    return base::EscapeMarkup(source) + "<rep val=\"" + pairs + "\"/>";
}

std::string Marked(const std::string& text) { return IsServersText(text) ? text : text + "<rep/>"; }

std::string Typed(Lord& lord, const std::string& text) {
    if (lord.One("played")) return Marked(text);
    if (!IsServersText(text)) return text;
    std::string harmless;
    for (const char letter : text) harmless += letter == '<' ? "＜" : std::string(1, letter);
    return harmless;
}

}  // namespace dev
