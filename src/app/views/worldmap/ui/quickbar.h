// The ways to the game's main screens, at the lower edge of every map, as far as they are open. On the war map the city's
// ways are folded into one button.
#pragma once
#include <functional>
#include <vector>

#include "engine/node.h"

class QuickBar {
  public:
    explicit QuickBar(engine::Node& bar);
    void Refresh(bool isOnWarMap);  // what is open, and the red dots
    engine::Node& ButtonOf(int function) const;  // what it is folded into, if it is

  private:
    struct Way;
    void Add(Way way);
    bool IsFolded(const Way& way) const;
    void Unfold(bool unfolds);
    void OpenCountry();

    engine::Node& bar_;
    bool isOnWarMap_ = false, isUnfolded_ = false;
    std::vector<std::shared_ptr<Way>> ways_;
};

bool IsDotOn(int function);  // whether something can be done behind a building's function
