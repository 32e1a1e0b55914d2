#include "rules/war/markedcity.h"

#include "record/country.h"
#include "rules/clock/servertime.h"
#include "rules/tables/logicglobaldef.h"

MarkedCity::MarkedCity(const record::warcountry& country)
    : city(country.signCityId()), isOwn(country.countryId() == country.signCityCountryId()) {
    int64_t since = country.signCityTime();
    end = since ? since + LogicGlobalDef.Int("War_WarCitySignCityTime") : 0;
}

bool MarkedCity::IsStillMarked() const { return city != 0 && IsInFuture(end); }
