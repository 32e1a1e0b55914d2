// A lock shared by all programs on this device. It is released when the object is
// destroyed or the process ends.
#pragma once
#include <string>

namespace base {

class FileLock {
  public:
    enum class Mode { Wait, Try };
    // `file` is used for the lock only. If it can't be created, nothing else can be written there either, and
    // nobody holds the lock.
    FileLock(const std::string& file, Mode mode);
    ~FileLock();
    FileLock(const FileLock&) = delete;
    // Another program holds the lock; only known with Mode::Try.
    bool HasAnother() const { return hasAnother_; }

  private:
    int file_;
    bool hasAnother_;
};

}  // namespace base
