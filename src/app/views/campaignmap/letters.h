// Labels on the war map. They keep their size on the screen when the map is zoomed out, so they would
// overlap. MakeRoom hides names first and events last.
#pragma once
#include <vector>

#include "base/geometry.h"

enum class Lettering { None, Events, Countdowns, States, All };

class Lettered {
  public:
    virtual ~Lettered() = default;
    // Shows labels up to that kind and returns the screen area that they cover.
    virtual base::Rect ShowLetters(Lettering most) = 0;
};

// When labels overlap, the earlier place keeps its label.
void MakeRoom(const std::vector<Lettered*>& places);
