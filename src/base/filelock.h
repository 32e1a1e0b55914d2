// A lock that programs of this device share. It goes with its object, and with the process at the latest.
#pragma once
#include <string>

namespace base {

class FileLock {
  public:
    enum class Mode { Wait, Try };
    // Of a file of its own. Where no lock can stand, nothing can be written either, and nobody has it.
    FileLock(const std::string& file, Mode mode);
    ~FileLock();
    FileLock(const FileLock&) = delete;
    bool HasAnother() const { return hasAnother_; }  // only after a mere try

  private:
    int file_;
    bool hasAnother_;
};

}  // namespace base
