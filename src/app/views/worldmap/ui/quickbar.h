// The ways to the game's main screens, at the lower edge of every map. Those whose screens aren't there yet
// are left out.
#pragma once
#include <vector>

#include "engine/node.h"

class QuickBar {
  public:
    explicit QuickBar(engine::Node& bar);
    void Refresh();  // what is grey, and the red dots

  private:
    struct Way;
    std::vector<std::shared_ptr<Way>> ways_;
};

bool IsDotOn(int function);  // whether something can be done behind a building's function
