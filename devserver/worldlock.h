// A world belongs to one server at a time.
#pragma once
#include "base/filelock.h"

namespace dev {

// Held as long as the process lives; throws when another server has the world.
class WorldLock {
  public:
    explicit WorldLock(const std::string& world);

  private:
    base::FileLock lock_;
};

}  // namespace dev
