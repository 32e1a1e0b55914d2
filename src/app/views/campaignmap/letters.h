// Letters keep their size while the map shrinks. From afar they would lie on each other: names give way first, what is about to happen
// last.
#pragma once
#include <vector>

#include "base/geometry.h"

enum class Lettering { None, Events, Countdowns, States, All };

class Lettered {
  public:
    virtual ~Lettered() = default;
    virtual base::Rect ShowLetters(Lettering most) = 0;  // gives the part of the screen that they take
};

void MakeRoom(const std::vector<Lettered*>& places);  // of two names, the earlier one stays
