// What surrounds a battle inside a city: both sides, the city's marks, the player's teams and devotion.
#pragma once
#include "app/controls/listening.h"
#include "app/views/war/battle/battlesides.h"
#include "app/views/war/battle/citymarks.h"
#include "app/views/war/battle/ownteams.h"
#include "record/names/battles.h"
#include "record/names/warmap.h"

class CityOverlay {
  public:
    explicit CityOverlay(Scope& view);
    void Open(int64_t cityId);
    // Shows a "warcitybattle" record, and follows all records that it reads.
    void Update(const record::warcitybattle& battle);
    void ClearBattle() { battleId_ = 0; }
    void onUpdateHoly() { holy_.Show(cityId_); }

    double rewarddevote = 0;  // devotion for a hit on the wall
    int64_t defCountryId = 0;  // country that held the city when the battle was first shown

  private:
    void ShowTeams();
    void ShowDevotion(const record::warcity& city);

    Scope& view_;
    int64_t cityId_ = 0, battleId_ = 0;
    bool seen_ = false;
    BattleSides sides_;
    CityMarks marks_;
    HolyMark holy_;
    Members<TeamPanel> team_;
    Maybe<engine::Node> ndTop_, ndBottom_;
    Member<engine::Node> ndDevote_;
    Member<engine::Text> lbDevote_, lbDevoteRank_;
    Member<engine::Button> btDevoteRank_, btDevoteReward_;
};

// Records that change while a city is fought over.
ListenKeys CityBattleRecords();
