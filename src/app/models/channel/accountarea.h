// Some account web servers have two areas. The player chooses one before the first login,
// and every request contains it.
#pragma once
#include <optional>
#include <string>

#include "base/kept.h"

class AccountArea {
  public:
    // Uses the area that the player has chosen earlier. If there is none yet, lets the player choose, returns
    // false, and calls `chosen` afterwards.
    bool ApplyOrAskForArea(const std::string& channel, Kept<void()> chosen);
    // The area of this run: 0 or 1.
    std::optional<int> gameSvrGrp;
    static std::optional<int> SavedArea();
    static void Save(int area);  // applied by the next run
};
