// Which tags' records are read while it lives, without those of a ReadTags within. For answers that are kept: kept.h.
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

bool AreReadsNoted();  // by this, or for an answer that is kept
