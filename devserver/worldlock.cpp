#include "devserver/worldlock.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <stdexcept>

namespace dev {

// Of a file of its own: SQLite loses its locks when the process closes the world's file once more.
WorldLock::WorldLock(const std::string& world) : file_(open((world + "-lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0644)) {
    if (file_ < 0 || flock(file_, LOCK_EX | LOCK_NB) == 0) return;  // where no lock can stand, the world can't be written either
    close(file_);
    throw std::runtime_error("a game with " + world + " is running: ./play --join brings another player into it");
}

WorldLock::~WorldLock() {
    if (file_ >= 0) close(file_);
}

}  // namespace dev
