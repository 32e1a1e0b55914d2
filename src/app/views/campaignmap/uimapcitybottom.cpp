// Shows a city's level and name, or the player's opponent at a castle: "campaignmap.uimapcitybottom".
#include "app/controls/binding.h"
#include "app/controls/signalcolors.h"
#include "app/views/campaignmap/mapcityparts.h"
#include "app/views/campaignmap/raidnames.h"
#include "base/log.h"
#include "config/warmap.h"
#include "record/alliance.h"
#include "rules/tables/localization.h"
#include "rules/war/campaignmapmgr.h"

namespace {

class UIMapCityBottom final : public MapCityPart {
    Member<engine::Text> labelLevel{*this, "labelLevel"}, labelName{*this, "labelName"};
    Member<Node> sprCrown{*this, "sprCrown"};
    engine::Color plain;

    void onCreate(CallArgs) override { plain = labelName->TextColor(); }

    void onUpdate(const WarMapConfig::City& city) override {
        SetVisible(War().GetRaidStatus() == 1);
        if (!IsVisible()) return;
        labelName->SetTextColor(plain);
        if (city.isWarCity) {
            const config::warcity row = War().GetWarMapTmpl(city.tmplid);
            SetLocalString(*labelLevel, row ? row.level() : 1);
            labelName->SetText(GetDesc(row ? row.name() : "大本营"));
            sprCrown->SetVisible(OneRecord<record::dsplayercity>(
                                     {.memPlayerId = PlayerId(), .cityId = city.tmplid}) != nullptr);
            return;
        }
        sprCrown->SetVisible(false);
        const RaidOpponent opponent(city.tmplid);
        SetVisible(static_cast<bool>(opponent));
        if (!opponent) return printInfo("city %d no group data!", city.tmplid);
        SetLocalString(*labelLevel, opponent.Int("playerLevel"));
        labelName->SetText(opponent.Text("playerName"));
        if (opponent.Int("playerRaidTimes") > 0) labelName->SetSignalColor(raidedCastleColor);
    }
};

const ViewClass mapCityBottomView{"campaignmap.uimapcitybottom",
                                  {.layout = "ui/campaign_battle/map_city_bottom.csb"},
                                  Make<UIMapCityBottom>};

}  // namespace
