// For code that announces new records. The records that arrive with a login aren't news, so the first checks
// after a login must stay silent. Assign `{}` to start over, for example for another player.
//
//     const bool tells = firstLook.IsOver();  // call once per check
#pragma once
#include <utility>

class FirstLook {
  public:
    // True from the login until no more records have arrived for a moment.
    static inline bool isFilling = false;
    bool IsOver() { return std::exchange(over_, over_ || !isFilling); }

  private:
    bool over_ = false;
};
