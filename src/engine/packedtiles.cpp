#include "engine/packedtiles.h"

#include <zlib.h>

#include <stdexcept>

namespace engine {
namespace {

std::string FromBase64(std::string_view text) {
    constexpr std::string_view digits = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
    std::string bytes;
    uint32_t bits = 0;
    int count = 0;
    for (const char c : text) {
        const size_t digit = digits.find(c);
        if (digit == std::string_view::npos) continue;  // white space, and "=" at the end
        bits = bits << 6 | static_cast<uint32_t>(digit);
        if ((count += 6) < 8) continue;
        count -= 8;
        bytes += static_cast<char>(bits >> count & 0xff);
    }
    return bytes;
}

std::string Inflated(std::string packed, size_t size) {
    std::string bytes(size, '\0');
    z_stream stream{};
    constexpr int eitherHeader = 15 + 32;
    if (inflateInit2(&stream, eitherHeader) != Z_OK) throw std::runtime_error("its tiles can't be unpacked");
    stream.next_in = reinterpret_cast<Bytef*>(packed.data());
    stream.avail_in = static_cast<uInt>(packed.size());
    stream.next_out = reinterpret_cast<Bytef*>(bytes.data());
    stream.avail_out = static_cast<uInt>(bytes.size());
    const int result = inflate(&stream, Z_FINISH);
    inflateEnd(&stream);
    if (result != Z_STREAM_END) throw std::runtime_error("its packed tiles are damaged or too many");
    bytes.resize(stream.total_out);
    return bytes;
}

}  // namespace

std::vector<uint32_t> UnpackTiles(std::string_view base64, const std::string& compression, size_t count) {
    if (!compression.empty() && compression != "zlib" && compression != "gzip")
        throw std::runtime_error("save its tiles as CSV or packed with zlib, not with " + compression);
    std::string bytes = FromBase64(base64);
    if (!compression.empty()) bytes = Inflated(std::move(bytes), count * 4);
    std::vector<uint32_t> tiles(bytes.size() / 4);
    for (size_t i = 0; i < tiles.size(); ++i)
        for (int byte = 3; byte >= 0; --byte) tiles[i] = tiles[i] << 8 | static_cast<unsigned char>(bytes[i * 4 + byte]);
    return tiles;
}

}  // namespace engine
