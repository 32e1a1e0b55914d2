#include "engine/pvr.h"

#include <algorithm>
#include <span>
#include <stdexcept>

#include "engine/packedbytes.h"

namespace engine {
namespace {

constexpr size_t mostBytes = 256 << 20;
constexpr size_t headerLength = 52;

uint32_t WordAt(std::string_view content, size_t at) {
    uint32_t word = 0;
    for (size_t byte = 4; byte-- > 0;) word = word << 8 | static_cast<uint8_t>(content[at + byte]);
    return word;
}

struct PvrPixelFormat {
    std::string_view channels;  // "rgba": in this order; "l" is grey
    // Of each channel; channels with less than eight bits share a word, the first in its highest bits.
    int bits[4];
    int Bytes() const { return (bits[0] + bits[1] + bits[2] + bits[3]) / 8; }
    bool IsPlain() const {
        if (channels.empty() || channels.find_first_not_of("rgbal") != std::string_view::npos) return false;
        const auto each = std::span(bits).first(channels.size());
        const bool isBytes = std::ranges::all_of(each, [](int count) { return count == 8; });
        return isBytes ||
               (Bytes() == 2 && std::ranges::all_of(each, [](int count) { return count > 0 && count < 8; }));
    }
};

// Pixel formats of the older header.
PvrPixelFormat LegacyPixelFormat(uint32_t kind) {
    switch (kind) {
        case 0x10: return {"rgba", {4, 4, 4, 4}};
        case 0x11: return {"rgba", {5, 5, 5, 1}};
        case 0x12: return {"rgba", {8, 8, 8, 8}};
        case 0x13: return {"rgb", {5, 6, 5}};
        case 0x15: return {"rgb", {8, 8, 8}};
        case 0x16: return {"l", {8}};
        case 0x17: return {"la", {8, 8}};
        case 0x1a: return {"bgra", {8, 8, 8, 8}};
        default: return {};
    }
}

uint8_t* ChannelOf(uint8_t* pixel, char name) {
    return pixel + std::string_view("rgba").find(name == 'l' ? 'r' : name);
}

}  // namespace

bool IsPvr(const std::string& content) {
    return content.starts_with("CCZ") || content.starts_with("PVR\3") ||
           (content.size() > headerLength && content.compare(44, 4, "PVR!") == 0);
}

Pixels ReadPvr(std::string content) {
    if (content.starts_with("CCZ")) {
        constexpr size_t packedHeader = 16;
        if (content.size() < packedHeader || content[3] != '!')
            throw std::runtime_error("it is locked: save it without a key");
        content = Decompress(std::string_view(content).substr(packedHeader), mostBytes);
    }
    if (content.size() < headerLength) throw std::runtime_error("it ends too early");
    PvrPixelFormat form{};
    size_t start = headerLength;
    uint32_t width = 0, height = 0;
    bool isPremultiplied = false;
    if (content.starts_with("PVR\3")) {
        isPremultiplied = WordAt(content, 4) & 2;
        width = WordAt(content, 28), height = WordAt(content, 24);
        start += WordAt(content, 48);
        size_t channels = 0;
        while (channels < 4 && content[8 + channels])
            form.bits[channels] = static_cast<uint8_t>(content[12 + channels]), ++channels;
        if (WordAt(content, 12)) form.channels = std::string_view(content).substr(8, channels);
    } else {
        width = WordAt(content, 8), height = WordAt(content, 4);
        form = LegacyPixelFormat(WordAt(content, 16) & 0xff);
    }
    const int bytes = form.Bytes();
    if (!form.IsPlain())
        throw std::runtime_error(
            "save it with plain pixels (RGBA8888, RGBA4444, RGB565), not packed for one graphics processor");
    constexpr uint32_t longest = 16384;
    if (width < 1 || height < 1 || width > longest || height > longest || start > content.size() ||
        (content.size() - start) / static_cast<size_t>(bytes) / width < height)
        throw std::runtime_error("it ends too early");

    Pixels image(static_cast<int>(width), static_cast<int>(height));
    const auto* from = reinterpret_cast<const uint8_t*>(content.data()) + start;
    for (uint8_t *to = image.pixels.data(), *end = to + image.pixels.size(); to != end;
         to += 4, from += bytes) {
        to[3] = 255;
        int left = bytes * 8;
        for (size_t i = 0; i < form.channels.size(); ++i) {
            const int bits = form.bits[i], highest = (1 << bits) - 1;
            left -= bits;
            const int value = bits == 8 ? from[i] : (from[0] | from[1] << 8) >> left & highest;
            *ChannelOf(to, form.channels[i]) = static_cast<uint8_t>(value * 255 / highest);
        }
        if (form.channels[0] == 'l') to[1] = to[2] = to[0];
        if (!isPremultiplied)
            for (int c = 0; c < 3; ++c) to[c] = static_cast<uint8_t>((to[c] * to[3] + 127) / 255);
    }
    return image;
}

}  // namespace engine
