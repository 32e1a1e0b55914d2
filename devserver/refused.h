// Thrown to refuse a request. what() is the text for the player. All other exceptions are errors of the server.
#pragma once
#include <stdexcept>
#include <string>

namespace dev {

struct Refused : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// The request refers to a row that doesn't exist, or no longer exists. what() names the row for the log; `told`
// is the text for the player.
struct MissingRow : Refused {
    explicit MissingRow(const std::string& tag);
    const char* told;
};

}  // namespace dev
