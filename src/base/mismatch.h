// Data from the server, a table or a layout doesn't fit together, perhaps only for now. The exception ends
// the current operation and is reported (see Guarded); the game and the connection continue. In a server it
// means a bug of its own.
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
