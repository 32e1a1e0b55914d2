#include "devserver/worldlock.h"

#include <stdexcept>

namespace dev {

// Of a file of its own: SQLite loses its locks when the process closes the world's file once more.
WorldLock::WorldLock(const std::string& world) : lock_(world + "-lock", base::FileLock::Mode::Try) {
    if (lock_.HasAnother()) throw std::runtime_error("a game with " + world + " is running: ./play --join brings another player into it");
}

}  // namespace dev
