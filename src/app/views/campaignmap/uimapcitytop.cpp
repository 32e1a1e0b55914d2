// The alliance that holds a city, over its picture: "campaignmap.uimapcitytop".
#include "app/views/campaignmap/mapcityparts.h"

#include "app/controls/app.h"
#include "engine/text.h"
#include "rules/records/records.h"

namespace {

class UIMapCityTop final : public MapCityPart {
    Member<Node> nodeFlag{*this, "nodeFlag"};
    Member<engine::Text> labelTinyName{*this, "labelTinyName"};
    ViewPtr flag;

    void onUpdate(const WarMapConfig::City& city) override {
        const RecordPtr held = city.isWarCity ? OneRecord("warmap", {{"cityId", city.tmplid}}) : nullptr;
        SetVisible(held && held->Int("guildId"));
        const RecordPtr guild = IsVisible() ? GetRecord("guild", held->Int("guildId")) : nullptr;
        if (!guild) return;
        labelTinyName->SetText(guild->Text("tinyName"));
        if (!flag) nodeFlag->AddChild(flag = AppStatic->createView("alliance.uiflag"));
        const script::Value look[]{script::Table::New({{"width", 0}, {"height", 0}}), guild->Int("flag"),
                                   guild->Int("fColor"), guild->Int("fEmblem")};
        flag->ScriptCall("onUpdate", script::Args(look, 4));
    }
};

const ViewClass view{
    "campaignmap.uimapcitytop", {.layout = "ui/campaign_battle/map_city_top.csb"}, Make<UIMapCityTop>};

}  // namespace
