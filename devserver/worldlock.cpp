#include "devserver/worldlock.h"

#include <stdexcept>

namespace dev {

// The lock is on a separate file: closing the world's file once more in this process would
// release SQLite's locks on it.
WorldLock::WorldLock(const std::string& world) : lock_(world + "-lock", base::FileLock::Mode::Try) {
    if (lock_.IsHeldElsewhere())
        throw std::runtime_error("another game already uses the world " + world +
                                 ": ./play --join adds a player to it");
}

}  // namespace dev
