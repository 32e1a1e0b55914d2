// Data about the player that isn't in the records. It begins anew when another player has logged in, and
// outlasts a reconnect of the same player.
//
//     PerPlayer<std::set<int64_t>> seen_;
//     if (seen_->insert(id).second) ...
#pragma once
#include <utility>

#include "rules/records/changes.h"

template <class T>
class PerPlayer {
  public:
    T& operator*() const {
        const int changes = TimesAnnounced("playerReset");
        if (std::exchange(changes_, changes) != changes) value_ = T{};
        return value_;
    }
    T* operator->() const { return &**this; }

  private:
    mutable T value_{};
    mutable int changes_ = 0;
};
