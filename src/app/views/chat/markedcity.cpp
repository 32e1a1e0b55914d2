#include "app/views/chat/markedcity.h"

#include "app/controls/component/baseutil.h"
#include "app/models/campaignmap/campaignmapmgr.h"

CityCall::CityCall(const Record& country)
    : MarkedCity(country), caller(country.Text("signPlayerName")), office(country.Int("signPlayerServantTmplId")) {
    if (const script::Table tmpl = War().GetWarMapTmpl(city)) name = tmpl.Text("name");
}

std::optional<CityCall> TheCityCall() {
    const RecordPtr country = OneRecord("warcountry", {{"countryId", War().CountryId()}}), player = OneRecord("player");
    if (!country || !player || player->Int("warGuide") <= 0 || !MarkedCity(*country).IsLive()) return std::nullopt;
    CityCall call(*country);
    return call.name.empty() ? std::nullopt : std::optional(call);
}

void FollowCityCall() {
    const auto call = TheCityCall();
    if (!call) return;
    War().GoToCity(call->city);
    FloatMsg(call->isOwn ? "响应国王号令，派遣部队守下该城！" : "响应国王号令，派遣部队夺下该城！", false);
}
