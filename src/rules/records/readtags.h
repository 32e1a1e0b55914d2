// Collects the tags of the records that are read during its lifetime, except those read within a nested
// ReadTags. See also cached.h.
#pragma once
#include <vector>

class ReadTags {
  public:
    ReadTags();
    ~ReadTags();
    ReadTags(const ReadTags&) = delete;

    std::vector<const char*> tags;

  private:
    ReadTags* outer_;
};

bool AreReadsTracked();  // true if a ReadTags or a ReadTracker exists
