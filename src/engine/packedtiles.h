#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// The tiles of a map's layer that were saved as Base64, packed with "zlib", "gzip" or not at
// all. Throws with the cause.
std::vector<uint32_t> UnpackTiles(std::string_view base64, const std::string& compression, size_t count);

}  // namespace engine
