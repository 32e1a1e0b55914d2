#include "engine/propertylist.h"

#include <cmath>
#include <stdexcept>

namespace engine {

PropertyList::PropertyList(const std::string& text) {
    if (text.starts_with("bplist")) throw std::runtime_error("save it as XML, not in binary form");
    const pugi::xml_parse_result result = document_.load_buffer(text.data(), text.size());
    if (!result) throw std::runtime_error(result.description());
    if (!Root()) throw std::runtime_error("it is no property list");
}

pugi::xml_node EntryOf(pugi::xml_node dict, const char* key) {
    for (const pugi::xml_node name : dict.children("key"))
        if (std::string_view(name.text().get()) == key) return name.next_sibling();
    return {};
}

std::vector<float> NumbersOf(pugi::xml_node dict, const char* key) {
    std::vector<float> numbers;
    const char* text = EntryOf(dict, key).text().get();
    while (*text) {
        char* end = nullptr;
        const float number = std::strtof(text, &end);
        if (end == text) {
            ++text;
        } else {
            numbers.push_back(std::isfinite(number) ? number : 0);
            text = end;
        }
    }
    return numbers;
}

}  // namespace engine
