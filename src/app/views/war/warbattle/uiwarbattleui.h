// The fixed layer over the field inside a city.
#pragma once
#include "app/views/war/battle/cityoverlay.h"
#include "packages/mvc/viewbase.h"
#include "record/names/battles.h"

class UIWarBattleUI final : public ViewBase {
  public:
    double rewarddevote() const { return overlay.rewarddevote; }
    int64_t defCountryId() const { return overlay.defCountryId; }

  private:
    void onCreate(CallArgs args) override;
    void onUpdate();

    Member<engine::Button> btClose{*this, "btClose"};
    CityOverlay overlay{*this};
    int64_t cityId = 0;
    PtrTo<record::warcitybattle> warCityBattle;
};
