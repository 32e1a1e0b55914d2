// A row of the arena's ranking.
#pragma once
#include "engine/text.h"
#include "packages/mvc/viewbase.h"
#include "record/names/modes.h"
#include "rules/records/records.h"

class UIArenaPlyRankNode final : public ViewBase {
  public:
    void onUpdate(const record::arenaplayerrank& player);

  private:
    struct Head : Scope {
        Member<engine::Node> imgHeroQuality{*this, "imgHeroQuality"}, ndHeroIcon{*this, "ndHeroIcon"},
            heroStar{*this, "heroStar"};
        Member<engine::Text> lbLevel{*this, "lbLevel"}, heroStarNum{*this, "heroStarNum"};
    };
    Members<engine::Node> bgrank{*this, "bgrank"};  // badges of the first places
    Member<engine::Node> generalrank{*this, "generalrank"}, rankHead{*this, "rankHead"};
    Maybe<engine::Text> ndMedalName{*this, "ndMedalName"};
    Member<engine::Text> rank{*this, "rank"}, name{*this, "name"}, score{*this, "score"};
    Members<Head> heroHead{*this, "heroHead"};
};
