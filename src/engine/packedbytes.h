#pragma once
#include <string>
#include <string_view>

namespace engine {

std::string FromBase64(std::string_view text);  // white space is skipped
// Unpacks zlib or gzip data. Throws when it is damaged or longer than `most` bytes.
std::string Decompress(std::string_view packed, size_t most);

}  // namespace engine
