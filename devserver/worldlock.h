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

// What the file held is in the other one then, whose world is gone.
void PutAside(const std::string& world, const std::string& earlier);

}  // namespace dev
