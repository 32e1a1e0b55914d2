// Parts of a war city that several screens show.
#pragma once
#include <functional>

#include "engine/loadingbar.h"
#include "engine/text.h"
#include "packages/mvc/viewbase.h"
#include "rules/records/records.h"
#include "rules/war/cityrecovery.h"

void ShowCityPicture(engine::Node& node, int64_t city);  // in the same width for every city
void ShowFraction(engine::LoadingBar& bar, engine::Text& text, int64_t value, int64_t whole);
// Asks the server how many fiefs of the city are taken. Refusals aren't shown.
void RequestTakenFiefCount(const engine::Node& owner, int64_t city,
                           std::function<void(int64_t taken)> answer);
// Opens the popup with the player's shadows, except while countries are being destroyed.
void OpenShadows(int64_t city);

// A city's name, force, wall and defenders.
class CityState {
  public:
    explicit CityState(Scope& panel);
    void Start(int64_t city);
    void Show();  // updates what can change

  private:
    Member<engine::Text> lbName, lbForce, lbDurable, lbArmyAmt, lbArmyLv, lbPlayerArmyAmt;
    Member<engine::LoadingBar> pgDurable;
    int64_t city_ = 0;
};
