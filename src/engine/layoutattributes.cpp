#include "engine/layoutattributes.h"

#include "base/format.h"

namespace engine {

void LayoutAttributes::Fail(const std::string& cause) const {
    auto offset = std::max<ptrdiff_t>(0, node_.offset_debug());
    auto line = 1 + std::count(content_.begin(), content_.begin() + std::min<ptrdiff_t>(offset, static_cast<ptrdiff_t>(content_.size())), '\n');
    throw std::runtime_error(base::Format("%s:%d: <%s>: %s", file_, line, node_.name(), cause));
}

void LayoutAttributes::CheckAllUsed() const {
    for (pugi::xml_attribute attribute : node_.attributes())
        if (!used_.contains(attribute.name())) Fail(base::Format("there is no attribute %s here", attribute.name()));
}

std::optional<std::string> LayoutAttributes::Find(const char* name) {
    used_.insert(name);
    pugi::xml_attribute attribute = node_.attribute(name);
    return attribute ? std::optional<std::string>(attribute.value()) : std::nullopt;
}

std::vector<float> LayoutAttributes::Numbers(const char* name) {
    std::vector<float> numbers;
    std::string text = Text(name);
    const char* at = text.c_str();
    while (*at) {
        char* end = nullptr;
        numbers.push_back(std::strtof(at, &end));
        if (end == at) Fail(base::Format("%s=\"%s\" is no number", name, text));
        at = end;
        while (*at == ' ' || *at == ',') ++at;
    }
    return numbers;
}

float LayoutAttributes::Number(const char* name, float fallback) {
    auto numbers = Numbers(name);
    if (numbers.size() > 1) Fail(base::Format("%s takes one number", name));
    return numbers.empty() ? fallback : numbers[0];
}

bool LayoutAttributes::Flag(const char* name, bool fallback) {
    auto text = Find(name);
    if (!text) return fallback;
    if (*text != "true" && *text != "false") Fail(base::Format("%s is true or false", name));
    return *text == "true";
}

std::optional<Length> LayoutAttributes::FindLength(const char* name) {
    auto text = Find(name);
    if (!text) return std::nullopt;
    char* end = nullptr;
    float number = std::strtof(text->c_str(), &end);
    if (end == text->c_str()) Fail(base::Format("%s=\"%s\" is no length", name, *text));
    if (*end == '\0') return Length{number, 0};
    if (*end != '%') Fail(base::Format("%s=\"%s\" is no length", name, *text));
    Length length{0, number / 100};
    if (*++end) {
        char* last = nullptr;
        length.units = std::strtof(end, &last);
        if (last == end || *last) Fail(base::Format("%s=\"%s\" is no length", name, *text));
    }
    return length;
}

std::optional<Color> LayoutAttributes::FindColor(const char* name) {
    auto text = Find(name);
    if (!text) return std::nullopt;
    char* end = nullptr;
    unsigned long value = text->size() > 1 ? std::strtoul(text->c_str() + 1, &end, 16) : 0;
    if ((*text)[0] != '#' || !end || *end || (text->size() != 7 && text->size() != 9))
        Fail(base::Format("%s=\"%s\" is no colour: write #rrggbb or #rrggbbaa", name, *text));
    if (text->size() == 7) value = value << 8 | 0xFF;
    auto byte = [value](int shift) { return static_cast<uint8_t>(value >> shift); };
    return Color{byte(24), byte(16), byte(8), byte(0)};
}

std::optional<Slice> LayoutAttributes::FindSlice(const char* name) {
    auto n = Numbers(name);
    if (n.empty()) return std::nullopt;
    Slice slice;
    if (n.size() == 1) {
        slice = Slice(n[0]);
    } else if (n.size() == 2) {
        slice = Slice(n[0], n[1]);
    } else if (n.size() == 4) {
        slice.left = n[0];
        slice.right = n[1];
        slice.top = n[2];
        slice.bottom = n[3];
    } else {
        Fail(base::Format("%s takes one, two or four numbers", name));
    }
    return slice;
}

}  // namespace engine
