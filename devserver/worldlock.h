// Makes sure that only one server uses a world at a time.
#pragma once
#include "base/filelock.h"

namespace dev {

// Locks the world until the destructor runs or the process ends. The constructor throws if
// another server has the lock.
class WorldLock {
  public:
    explicit WorldLock(const std::string& world);

  private:
    base::FileLock lock_;
};

}  // namespace dev
