// Shows the alliance that owns a city, above its picture: "campaignmap.uimapcitytop".
#include "app/views/alliance/uiflag.h"
#include "app/views/campaignmap/mapcityparts.h"
#include "engine/text.h"
#include "record/alliance.h"
#include "rules/records/records.h"

namespace {

class UIMapCityTop final : public MapCityPart {
    Member<Node> nodeFlag{*this, "nodeFlag"};
    Member<engine::Text> labelTinyName{*this, "labelTinyName"};
    std::shared_ptr<UIFlag> flag;

    void onUpdate(const WarMapConfig::City& city) override {
        const auto held = city.isWarCity ? OneRecord<record::warmap>({.cityId = city.tmplid}) : nullptr;
        SetVisible(held && held->guildId());
        const auto guild = IsVisible() ? GetRecord<record::guild>(held->guildId()) : nullptr;
        if (!guild) return;
        labelTinyName->SetText(guild->tinyName());
        if (!flag) flag = UIFlag::AddTo(*nodeFlag);
        flag->Show(*guild);
    }
};

const ViewClass mapCityTopView{
    "campaignmap.uimapcitytop", {.layout = "ui/campaign_battle/map_city_top.csb"}, Make<UIMapCityTop>};

}  // namespace
