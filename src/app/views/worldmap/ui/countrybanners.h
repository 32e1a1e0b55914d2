// What the player's country asks of him, on the bars of every map: the way into the war, inspiration, the
// call to assemble.
#pragma once
#include "engine/button.h"
#include "engine/text.h"
#include "packages/mvc/scope.h"

class CountryBanners {
  public:
    struct Parts {
        engine::Button& transfer;
        engine::Node& event;  // on it: something goes on in the war
        engine::Node& inspire;
        engine::Text& inspireText;
        engine::Node& orders;
        engine::Widget& assemble;
        engine::Text& assembleTime;
        const Members<engine::Node>& grounds;  // the second one while somebody inspires the country
    };
    explicit CountryBanners(const Parts& parts);
    void Refresh(bool isOnWarMap);  // whenever a record changes that it reads

  private:
    void ShowInspiration();
    void ShowOrders();
    void Assemble();

    Parts parts_;
    bool isOnWarMap_ = false;
};
