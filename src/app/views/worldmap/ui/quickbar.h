// The eight ways to the game's main screens, at the lower edge of every map. Those that aren't open yet are grey and say
// why.
#pragma once
#include "app/models/guide/guideplaces.h"
#include "rules/tasks/strengthening.h"

class QuickBar {
  public:
    explicit QuickBar(engine::Node& bar);
    void Refresh(bool isOnWarMap);  // what is open, and the red dots
    engine::Node& ButtonOf(int function) const;

  private:
    GuidePlace PlaceOf(const Help& help) const;
    void OpenCountry();

    engine::Node& bar_;
    bool isOnWarMap_ = false;
    std::vector<ViewPtr> buttons_;
};

bool IsDotOn(int function);  // whether something can be done behind a building's function
