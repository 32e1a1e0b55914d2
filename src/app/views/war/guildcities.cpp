#include "app/views/war/guildcities.h"

#include "app/controls/app.h"
#include "app/controls/binding.h"
#include "app/views/alliance/uiflag.h"
#include "app/views/campaignmap/nodecity.h"
#include "app/views/war/citylooks.h"
#include "config/warmap.h"
#include "record/alliance.h"
#include "rules/social/alliancemanager.h"
#include "rules/tables/localization.h"

using namespace engine;

CityHolder::CityHolder(int64_t city) {
    const auto held = OneRecord<record::warmap>({.cityId = city});
    isDark = !held || held->guildId() == 0;
    if (!isDark) guild = GetRecord<record::guild>(held->guildId());
}

void ShowHolder(const PtrTo<record::guild>& guild, Text& name, Node& flag) {
    flag.RemoveAllChildren();
    const auto shown = UIFlag::AddTo(flag);
    if (guild) {
        shown->Show(*guild);
        SetLocalString(name, guild->tinyName(), guild->name());
    } else {
        shown->onUpdate({}, 0, 0, 0);
        SetLocalString(name, GetDesc("黑"), GetDesc("黑暗守军"));
    }
}

void CityPicture::Show(int64_t city) {
    if (!name) return ShowCityNode(city);
    const config::warcity row = War().GetWarMapTmpl(city);
    ShowCityPicture(*icon, city);
    SetLocalString(*name, GetDesc(row.name()), row.level());
    crown->SetVisible(OneRecord<record::dsplayercity>({.memPlayerId = PlayerId(), .cityId = city}) !=
                      nullptr);
}

void CityPicture::ShowCityNode(int64_t city) {
    constexpr int nameBelow = 2;
    const WarMapConfig::City* place = War().GetCityConfig(city);
    if (!place) return;
    if (!whole) {
        whole = AppStatic->createViewAs<NodeCity>("campaignmap.nodecity", nullptr, nameBelow);
        icon->AddChild(whole);
    }
    whole->onUpdate(*place);
}
