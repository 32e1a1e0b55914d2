// What somebody asked about isn't there, or no longer. The log names the row; he himself reads what that means.
#pragma once
#include <stdexcept>
#include <string>

namespace dev {

struct MissingRow : std::runtime_error {
    explicit MissingRow(const std::string& tag);
    const char* told;
};

}  // namespace dev
