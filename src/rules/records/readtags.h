// Collects the tags of the records that are read during its lifetime, except those read within a nested
// ReadTags. See also cached.h.
#pragma once
#include <cstdint>
#include <vector>

class ReadTags {
  public:
    ReadTags();
    ~ReadTags();
    ReadTags(const ReadTags&) = delete;

    std::vector<const char*> tags;
    int64_t until = INT64_MAX;  // server time at which one of the answers changes (servertime.h)

  private:
    ReadTags* outer_;
};

bool AreReadsTracked();  // true if a ReadTags or a ReadTracker exists
