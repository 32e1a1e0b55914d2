// The eight buttons for the game's main screens, at the lower edge of every map. Locked ones are grey and
// tell why when tapped.
#pragma once
#include "app/models/guide/guideplaces.h"
#include "rules/tasks/strengthening.h"

class QuickBar {
  public:
    explicit QuickBar(engine::Node& bar);
    void Refresh(bool isOnWarMap);  // updates the locks and the red dots
    engine::Node& ButtonOf(int function) const;

  private:
    GuidePlace PlaceOf(const Improvement& improvement) const;
    void OpenCountry();

    engine::Node& bar_;
    bool isOnWarMap_ = false;
    std::vector<ViewPtr> buttons_;
};

bool IsDotOn(int function);  // whether there is something to do on the screen of this building function
