#include "devserver/markup.h"

#include "base/markup.h"

namespace dev {

std::string Markup(const std::string& source, const std::vector<Filled>& places) {
    if (places.empty()) return base::EscapeMarkup(source);
    std::string pairs;
    for (const Filled& place : places) {
        std::string value = base::EscapeMarkup(place.value);
        std::replace(value.begin(), value.end(), ':', ' ');  // it parts the pairs
        pairs += (pairs.empty() ? "" : ":") + std::string(place.place) + "=" + value;
    }
    return base::EscapeMarkup(source) + "<rep val=\"" + pairs + "\"/>";
}

}  // namespace dev
