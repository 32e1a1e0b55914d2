#include "base/filelock.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

namespace base {

FileLock::FileLock(const std::string& file, Mode mode)
    : file_(open(file.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0644)),
      hasAnother_(file_ >= 0 && flock(file_, LOCK_EX | (mode == Mode::Try ? LOCK_NB : 0)) != 0 &&
                  errno == EWOULDBLOCK) {}

FileLock::~FileLock() {
    if (file_ >= 0) close(file_);
}

}  // namespace base
