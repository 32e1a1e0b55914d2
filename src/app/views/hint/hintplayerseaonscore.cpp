#include "app/controls/binding.h"
#include "app/controls/hintbase.h"
#include "config/city.h"
#include "config/season.h"
#include "record/player.h"
#include "rules/city/citymgr.h"
#include "rules/war/campaignmapmgr.h"

namespace {

// Shows the highest levels of the player and the hall in the current season.
class HintPlayerSeaonScore final : public HintBase {
    Member<engine::Text> playerMaxLevel{*this, "playerMaxLevel"}, maxHallLevel{*this, "maxHallLevel"};
    Maybe<engine::Node> lbUpnext{*this, "lbUpnext"};

    void onCreate(CallArgs) override {
        auto info = OneRecord<record::dsplayerinfo>({.infoPlayerId = PlayerId()});
        int64_t warLevel = info ? info->warLevel() : 0;
        const config::warlevel season = War().GetWarCampaignlvTmplByWarlevel(warLevel);
        SetLocalString(*playerMaxLevel, season.playerMaxLevel());
        if (lbUpnext) lbUpnext->SetVisible(!season.Has("upreward") || season.upreward() != 0);
        SetLocalString(*maxHallLevel, HighestHallLevel(warLevel));
    }

    static int64_t HighestHallLevel(int64_t warLevel) {
        const auto upgrades = City().BuildingOfFunc(CityMgr::BuildingFunc_Hall).upgrade();
        const int count = upgrades.Length();
        for (int level = 1; level <= count; ++level)
            if (upgrades.Sub(level).condition().warMaxLevel() >= warLevel + 1) return level;
        // Row N upgrades to level N + 1.
        return count > 0 ? count + 1 : City().LevelOfFunc(CityMgr::BuildingFunc_Hall);
    }
};

const ViewClass hintPlayerSeaonScoreView{"hint.hintplayerseaonscore",
                                         {.layout = "ui/playerinfo/hint_playerinfo_profile.csb"},
                                         Make<HintPlayerSeaonScore>};

}  // namespace
