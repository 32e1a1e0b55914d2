// Compares the game's files with those of the server. Ten files are compared at a time, so that the screen
// stays responsive.
#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "message/session.h"

namespace engine {
class Node;
}

class VersionCheck {
  public:
    // Requests the checksums of the server's files and starts the comparison, which ends early if `owner` is
    // cleaned up. `changed` is called for each new status.
    VersionCheck(engine::Node& owner, std::function<void()> changed);
    const std::string& Status() const { return status_; }
    const std::vector<std::string>& Differences() const { return differences_; }

  private:
    using File = reply::Base_VersionCheck::File;
    void CompareFile();  // compares the next ten files
    void CompareFile(const File& file);
    void SetStatus(std::string status);

    std::function<void()> changed_;
    std::string status_;
    std::vector<File> files_;
    size_t checked_ = 0;
    std::vector<std::string> differences_;
};
