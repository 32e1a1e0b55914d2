// Marks on the screens of a city's battle: whether the city favours attackers or defenders, the state of the
// siege, and the player's score in a holy city.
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
    // Indexed by "buffType" of the city's table row, and by "status" of its record.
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
