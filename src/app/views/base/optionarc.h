// Up to four buttons in an arc below an object on a map. They appear one
// after another and disappear in reverse order.
#pragma once
#include <vector>

#include "engine/button.h"

class OptionArc {
  public:
    void Show(std::vector<engine::Button*> buttons);  // more than four stay at the layout's positions
    double Hide();  // returns the seconds until the last one is hidden

  private:
    std::vector<engine::Button*> buttons_;
};
