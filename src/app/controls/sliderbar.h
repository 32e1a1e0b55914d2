#pragma once
#include <functional>

#include "app/controls/heldsteps.h"
#include "engine/loadingbar.h"
#include "engine/text.h"

// Chooses an amount with minus and plus buttons, which repeat ever faster while they are held. Optional parts
// are a slider, a text that shows the amount and its limit in its layout's "{1}/{2}", and a button for the
// maximum. Must be a member of its view.
class UISliderBar {
  public:
    struct Parts {
        engine::Widget &minus, &plus;
        engine::Slider* slider = nullptr;
        engine::Text* label = nullptr;
        engine::Widget* all = nullptr;
    };
    // `change` is called after every change, but not by the constructor. Call setCurAmount for the first
    // amount.
    UISliderBar(engine::Node& owner, Parts parts, int maximum,
                std::function<void(int amount)> change = nullptr, int minimum = 1);
    UISliderBar(const UISliderBar&) = delete;

    void setCurAmount(int amount);  // clamped to the limits; the minimum takes precedence
    void setMaxAmount(int amount);
    void setMinAmount(int amount);
    int Amount() const { return amount_; }

  private:
    void AddHoldButton(engine::Widget& button, std::function<int()> step, bool atOnce);
    void Change(int step);
    void Update();

    Parts parts_;
    std::function<void(int)> change_;
    int amount_ = 1, maximum_, minimum_;
    HeldSteps held_;
};
