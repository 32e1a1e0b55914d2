// The marks of a city at which a battle is shown: its ground, its siege, and the holy event with the player's
// score.
#pragma once
#include "engine/button.h"
#include "engine/text.h"
#include "packages/mvc/scope.h"
#include "rules/records/records.h"

class CityMarks {
  public:
    explicit CityMarks(Scope& view);
    void Show(int64_t cityId);

  private:
    // By "buffType" of the city's table row, and "status" of its record.
    Members<engine::Node> ndCityBuff_, ndCityStatus_;
    Maybe<engine::Node> bgDesc_;
};

class HolyMark {
  public:
    explicit HolyMark(Scope& view);
    void Show(int64_t cityId);

  private:
    Member<engine::Node> lbHoly_;
    Member<engine::Text> lbHolyScore_, lbHolyRank_;
    Member<engine::Button> btHintHoly_, btHolyReward_;
};
