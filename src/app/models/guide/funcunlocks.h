// A feature of the game becomes available when its unlocking has been shown.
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
    void Read();  // reads the unlocked features; those that are unlocked at the login aren't announced
    std::optional<int64_t> NextUnlock();  // the first unlocked feature that wasn't announced yet
    script::Value ShowNextUnlock();  // announces one; returns its view, or nil if none can be shown now

  private:
    InitialSync initialSync_;
    std::optional<std::set<int64_t>> shown_;  // nothing before a player's records were read
};
