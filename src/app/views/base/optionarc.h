// Up to four buttons in an arc below a thing of a map: they jump in one after another, and out the other way
// round.
#pragma once
#include <vector>

#include "engine/button.h"

class OptionArc {
  public:
    void Show(std::vector<engine::Button*> buttons);  // more than four stay where they are
    double Hide();                                    // seconds until the last one is gone

  private:
    std::vector<engine::Button*> buttons_;
};
