// Thrown when a request refers to a row that doesn't exist, or no longer exists. what() names the row for the
// log; `told` is the text for the player.
#pragma once
#include <stdexcept>
#include <string>

namespace dev {

struct MissingRow : std::runtime_error {
    explicit MissingRow(const std::string& tag);
    const char* told;
};

}  // namespace dev
