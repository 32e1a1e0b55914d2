#include "engine/palette.h"

#include <charconv>
#include <cmath>
#include <pugixml.hpp>

#include "base/files.h"
#include "base/log.h"
#include "base/mismatch.h"

namespace engine {
namespace {

std::optional<base::Color> ReadHexColor(std::string_view text) {
    if ((text.size() != 7 && text.size() != 9) || text[0] != '#') return std::nullopt;
    uint32_t value = 0;
    auto result = std::from_chars(text.data() + 1, text.data() + text.size(), value, 16);
    if (result.ec != std::errc() || result.ptr != text.data() + text.size()) return std::nullopt;
    if (text.size() == 7) value = value << 8 | 0xFF;
    auto byte = [value](int shift) { return static_cast<uint8_t>(value >> shift); };
    return base::Color{byte(24), byte(16), byte(8), byte(0)};
}

const std::map<std::string, base::Color, std::less<>>& Palette() {
    static const auto* palette = [] {
        auto* colors = new std::map<std::string, base::Color, std::less<>>;
        const char* name = "art/palette.xml";
        base::RunGuarded("palette", [&] {
            base::TheFiles().ReadWithFallback(name, [&](const std::string& text) {
                pugi::xml_document document;
                if (const auto result = document.load_string(text.c_str()); !result)
                    throw base::Mismatch("%s: %s", name, result.description());
                for (pugi::xml_attribute color : document.document_element().attributes())
                    if (auto value = ReadHexColor(color.value())) colors->emplace(color.name(), *value);
            });
        });
        return colors;
    }();
    return *palette;
}

}  // namespace

std::optional<base::Color> ReadColor(std::string_view text) {
    if (text.starts_with('#')) return ReadHexColor(text);
    auto found = Palette().find(text);
    return found == Palette().end() ? std::nullopt : std::optional(found->second);
}

base::Color PaletteColor(std::string_view name) {
    if (auto color = ReadColor(name)) return *color;
    printFlaw("the palette has no colour %s", name);
    return {255, 255, 255};
}

bool IsDark(base::Color color) {
    // Weights of the colours in perceived brightness, and the lowest brightness that is readable.
    constexpr double red = 0.2126, green = 0.7152, blue = 0.0722, readable = 0.25;
    auto light = [](uint8_t part) { return std::pow(part / 255.0, 2.2); };
    return red * light(color.r) + green * light(color.g) + blue * light(color.b) < readable;
}

}  // namespace engine
