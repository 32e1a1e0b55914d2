// The ids of the records in all open editors of one folder, saved or not. Each editor
// writes its ids to a file of its own (its note) next to the list.
#pragma once
#include <memory>
#include <set>
#include <string>

#include "base/filelock.h"

class HeldNumbers {
  public:
    explicit HeldNumbers(const std::string& list) : list_(list) {}  // the list's file
    ~HeldNumbers();
    std::set<double> IdsInOtherEditors() const;
    void Publish(const std::set<double>& own);

  private:
    const std::string& list_;
    std::string note_;
    std::unique_ptr<base::FileLock> lock_;  // held while the editor runs; a note without a lock is ignored
};
