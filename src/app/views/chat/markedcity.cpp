#include "app/views/chat/markedcity.h"

#include "app/controls/common/logicglobaldef.h"
#include "app/controls/component/baseutil.h"
#include "app/models/campaignmap/campaignmapmgr.h"
#include "app/models/support/servertime.h"

namespace {

RecordPtr Country() { return OneRecord("warcountry", {{"countryId", War().CountryId()}}); }
bool IsForeign(const Record& country) { return country.Int("signCityCountryId") != country.Int("countryId"); }

}  // namespace

std::optional<MarkedCity> TheMarkedCity() {
    const RecordPtr country = Country(), player = OneRecord("player");
    if (!country || !player || player->Int("warGuide") <= 0) return std::nullopt;
    const int64_t id = country->Int("signCityId"), end = country->Int("signCityTime") + LogicGlobalDef.Int("War_WarCitySignCityTime");
    if (id <= 0 || ServerTime() >= end) return std::nullopt;
    const script::Table city = War().GetWarMapTmpl(id);
    if (!city) return std::nullopt;
    return MarkedCity{id, end, city.Text("name"), country->Text("signPlayerName"), country->Int("signPlayerServantTmplId"), IsForeign(*country)};
}

void GoToMarkedCity(int64_t city) {
    const RecordPtr country = Country();
    if (!country) return;
    War().GoToCity(city);
    FloatMsg(IsForeign(*country) ? "响应国王号令，派遣部队夺下该城！" : "响应国王号令，派遣部队守下该城！", false);
}
