#include "app/views/war/guildcities.h"

#include "app/controls/component/viewutil.h"
#include "app/views/alliance/uiflag.h"
#include "app/views/war/citylooks.h"
#include "rules/social/alliancemanager.h"
#include "rules/tables/localization.h"

using namespace engine;

CityHolder::CityHolder(int64_t city) {
    const RecordPtr held = OneRecord("warmap", {{"cityId", city}});
    isDark = !held || held->Int("guildId") == 0;
    if (!isDark) guild = GetRecord("guild", held->Int("guildId"));
}

RecordList CitiesOf(int64_t guild) { return AllRecords("warmap", {{"guildId", guild}}); }

int64_t ForceOf(int64_t city) { return War().GetWarMapTmpl(city).Int("force"); }

int64_t ForceOf(const RecordList& cities, bool onlyGivenUp) {
    int64_t force = 0;
    for (const RecordPtr& city : cities)
        if (!onlyGivenUp || city->Int("retreat") != 0) force += ForceOf(city->Int("cityId"));
    return force;
}

int64_t ForceCapacity(const Record& guild) {
    const script::Table level = Alliances().GetGuildTmpl(guild.Int("level"));
    return (level ? level.Int("force") : 0) -
           ForceOf(AllRecords("wardeclare", {{"guildId", guild.dataId()}}));
}

int64_t ResidentsOf(int64_t city) {
    return static_cast<int64_t>(AllRecords("dsplayercity", {{"cityId", city}, {"moveToCityId", 0}}).size());
}

void ShowHolder(const RecordPtr& guild, Text& name, Node& flag) {
    flag.RemoveAllChildren();
    const auto shown = UIFlag::AddTo(flag);
    if (guild) {
        shown->Show(*guild);
        SetLocalString(name, guild->Text("tinyName"), guild->Text("name"));
    } else {
        shown->onUpdate({}, 0, 0, 0);
        SetLocalString(name, GetDesc("黑"), GetDesc("黑暗守军"));
    }
}

void CityPicture::Show(int64_t city) {
    const script::Table row = War().GetWarMapTmpl(city);
    ShowCityPicture(*icon, city);
    SetLocalString(*name, GetDesc(row.Text("name")), row.Int("level"));
}
