// Functions of the game open when their unlocking was shown.
#pragma once
#include <cstdint>
#include <optional>
#include <set>

#include "rules/records/firstlook.h"
#include "script/value.h"

class FuncUnlocks {
  public:
    bool IsOpen(int64_t funcId) const;
    void SetOpen(int64_t funcId);
    void Read();  // what a login brings open needs no showing
    void Forget() { *this = {}; }
    std::optional<int64_t> Next();  // the first that has opened and wasn't shown yet
    script::Value ShowNext();  // the view that shows one, or nil

  private:
    FirstLook firstLook_;
    std::optional<std::set<int64_t>> shown_;  // none before a player's records were read
};
