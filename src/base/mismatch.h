// Thrown if data from the server, a table or a layout doesn't fit together, perhaps only for a moment. The
// exception ends the current operation and is reported (see RunGuarded); the game and the connection
// continue. If it is thrown in a server, the server itself has a bug.
#pragma once
#include <stdexcept>

#include "base/format.h"

namespace base {

struct Mismatch : std::logic_error {
    template <class... Args>
    explicit Mismatch(std::string_view format, const Args&... args)
        : std::logic_error(Format(format, args...)) {}
};

}  // namespace base
