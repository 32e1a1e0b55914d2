// Tells code that announces new records whether the login's own records have all arrived. These aren't
// news, so the first checks after a login must stay silent. Assign `{}` to start over, for example for
// another player.
//
//     const bool tells = initialSync.IsOver();  // call once per check
#pragma once
#include <utility>

class InitialSync {
  public:
    // True from the login until no more records have arrived for a moment.
    static inline bool isReceiving = false;
    bool IsOver() { return std::exchange(over_, over_ || !isReceiving); }

  private:
    bool over_ = false;
};
