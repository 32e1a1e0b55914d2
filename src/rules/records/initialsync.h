// For code that tells the player about new records. The records that arrive during a login aren't news, so
// nothing may be announced until CheckIfOver() returns true.
//
//     PerPlayer<InitialSync> initialSync_;
//     const bool tells = initialSync_->CheckIfOver();  // call once per check
#pragma once
#include <utility>

class InitialSync {
  public:
    // True from the login until no more records have arrived for a moment.
    static inline bool isReceiving = false;
    bool CheckIfOver() { return std::exchange(over_, over_ || !isReceiving); }

  private:
    bool over_ = false;
};
