// What a server, a table or a layout brings doesn't fit together, or not yet. It ends the work in which it stands and is told
// (Guarded); the game goes on, and so does the connection. On a server it is a mistake of its own.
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
