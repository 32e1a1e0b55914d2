// Numbers of the records that the open editors of one folder have, saved or not. Each keeps a note of its own beside the list.
#pragma once
#include <memory>
#include <set>
#include <string>

#include "base/filelock.h"

class HeldNumbers {
  public:
    explicit HeldNumbers(const std::string& list) : list_(list) {}  // the list's file
    ~HeldNumbers();
    std::set<double> OfOthers() const;
    void Tell(const std::set<double>& own);

  private:
    const std::string& list_;
    std::string note_;
    std::unique_ptr<base::FileLock> lock_;  // as long as its editor runs: then the note counts no more
};
