// A world belongs to one server at a time.
#pragma once
#include <string>

namespace dev {

// Held as long as the process lives; throws when another server has the world.
class WorldLock {
  public:
    explicit WorldLock(const std::string& world);
    ~WorldLock();
    WorldLock(const WorldLock&) = delete;

  private:
    int file_;
};

}  // namespace dev
