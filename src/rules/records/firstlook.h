// Whoever tells of new records looks at them without a word until all that a login brings is there. `{}` begins anew, for another
// player.
//
//     const bool tells = firstLook.IsOver();  // once for each look
#pragma once
#include <utility>

class FirstLook {
  public:
    // From a login until no message has come for a moment: its records may be on their way still.
    static inline bool isFilling = false;
    bool IsOver() { return std::exchange(over_, over_ || !isFilling); }

  private:
    bool over_ = false;
};
