#include "rules/war/markedcity.h"

#include "rules/clock/servertime.h"
#include "rules/tables/logicglobaldef.h"

MarkedCity::MarkedCity(const Record& country)
    : city(country.Int("signCityId")), isOwn(country.Int("countryId") == country.Int("signCityCountryId")) {
    int64_t since = country.Int("signCityTime");
    end = since ? since + LogicGlobalDef.Int("War_WarCitySignCityTime") : 0;
}

bool MarkedCity::IsStillMarked() const { return city != 0 && IsInFuture(end); }
