// A lock shared by all programs on this device. It is released when the object is
// destroyed or the process ends.
#pragma once
#include <string>

namespace base {

class FileLock {
  public:
    enum class Mode { Wait, Try };
    // `file` is used for the lock only. If it can't be created, no lock is taken, since nothing else can be
    // written to its folder either.
    FileLock(const std::string& file, Mode mode);
    ~FileLock();
    FileLock(const FileLock&) = delete;
    // True if another program holds the lock. Always false with Mode::Wait.
    bool IsHeldElsewhere() const { return hasAnother_; }

  private:
    int file_;
    bool hasAnother_;
};

}  // namespace base
