// What the player's country shows on the bars of every map: the way into the war, inspiration, the call to
// assemble.
#pragma once
#include "engine/button.h"
#include "engine/text.h"
#include "packages/mvc/scope.h"

class CountryBanners {
  public:
    struct Parts {
        engine::Button& transfer;
        engine::Node& event;  // mark on `transfer`: a war event is running
        engine::Node& inspire;
        engine::Text& inspireText;
        engine::Node& orders;
        engine::Widget& assemble;
        engine::Text& assembleTime;
        // The second background is shown while somebody inspires the country.
        const Members<engine::Node>& grounds;
    };
    explicit CountryBanners(const Parts& parts);
    void Refresh(bool isOnWarMap);  // call it when any record that it reads has changed

  private:
    void ShowInspiration();
    void ShowOrders();
    void Assemble();

    Parts parts_;
    bool isOnWarMap_ = false;
};
