// The ways to the game's main screens, at the lower edge of every map. Those whose screens aren't there yet
// are left out.
#pragma once
#include <functional>
#include <vector>

#include "engine/node.h"

class QuickBar {
  public:
    explicit QuickBar(engine::Node& bar);
    void Refresh(bool isOnWarMap);  // what is grey, and the red dots
    engine::Node& ButtonOf(int function) const;

  private:
    struct Way;
    void Add(const struct Target* target, float x, const char* label, const char* icon, int function,
             std::function<void()> open);
    void OpenCountry();

    engine::Node& bar_;
    bool isOnWarMap_ = false;
    std::vector<std::shared_ptr<Way>> ways_;
};

bool IsDotOn(int function);  // whether something can be done behind a building's function
