// Selects a number with two buttons, which repeat while they are held. The range can wrap around.
#pragma once
#include <functional>

#include "app/controls/heldsteps.h"
#include "engine/widget.h"

class UISwitch {
  public:
    struct Range {
        int least, most;
        bool wraps = false;
    };
    // `change` runs for every new value, and immediately for the initial one.
    UISwitch(engine::Widget& less, engine::Widget& more, Range range, int value,
             std::function<void(int value)> change);
    UISwitch(const UISwitch&) = delete;
    void setCurAmount(int value);

  private:
    void BindHeldButton(engine::Widget& button, int direction);
    void Step(int by);

    Range range_;
    int value_;
    std::function<void(int)> change_;
    HeldSteps held_;
};
