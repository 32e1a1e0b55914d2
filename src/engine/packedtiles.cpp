#include "engine/packedtiles.h"

#include <stdexcept>

#include "engine/packedbytes.h"

namespace engine {

std::vector<uint32_t> UnpackTiles(std::string_view base64, const std::string& compression, size_t count) {
    if (!compression.empty() && compression != "zlib" && compression != "gzip")
        throw std::runtime_error("save its tiles as CSV or packed with zlib, not with " + compression);
    std::string bytes = FromBase64(base64);
    if (!compression.empty()) bytes = Decompress(bytes, count * 4);
    std::vector<uint32_t> tiles(bytes.size() / 4);
    for (size_t i = 0; i < tiles.size(); ++i)
        for (int byte = 3; byte >= 0; --byte)
            tiles[i] = tiles[i] << 8 | static_cast<unsigned char>(bytes[i * 4 + byte]);
    return tiles;
}

}  // namespace engine
