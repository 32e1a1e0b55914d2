#pragma once
#include <string>
#include <string_view>

namespace engine {

std::string FromBase64(std::string_view text);  // white space is skipped
// What was packed with zlib or gzip. Throws when it is damaged or longer than this.
std::string Inflated(std::string_view packed, size_t most);

}  // namespace engine
