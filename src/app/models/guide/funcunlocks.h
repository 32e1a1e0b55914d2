// A function of the game becomes available when its unlocking has been shown.
#pragma once
#include <cstdint>
#include <optional>
#include <set>

#include "rules/records/initialsync.h"
#include "script/value.h"

class FuncUnlocks {
  public:
    bool IsOpen(int64_t funcId) const;
    void SetOpen(int64_t funcId);
    void Read();  // reads the open functions; those that are open at the login aren't shown as new
    void Forget() { *this = {}; }
    std::optional<int64_t> Next();  // the first one that has opened and wasn't shown yet
    script::Value ShowNext();  // the view that shows one, or nil

  private:
    InitialSync initialSync_;
    std::optional<std::set<int64_t>> shown_;  // nothing before a player's records were read
};
