// Hourly income from the war's cities: a share for all lords of the country, and the full yield for a lord
// who lives in a city of their alliance.
#include "config/warmap.h"
#include "devserver/features/warseason.h"
#include "record/alliance.h"
#include "record/country.h"
#include "record/season.h"
#include "record/warmap.h"
#include "rules/economy/currencytypes.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"

namespace dev {
namespace {

constexpr int currencies[] = {CURRENCY_TYPE::Coin, CURRENCY_TYPE::Wood, CURRENCY_TYPE::Stone,
                              CURRENCY_TYPE::Iron, CURRENCY_TYPE::Crystal};

void UpdateCountryIncome(RealmView& season) {
    std::map<int64_t, std::map<const char*, int64_t>> yields;
    for (const auto* city : season.All<record::warcity>())
        if (const script::Table ore = War().GetWarMapTmpl(city->cityId()).ore())
            for (int currency : currencies)
                yields[city->countryId()][CURRENCY_NAME(currency)] += ore.Int(CURRENCY_NAME(currency));
    for (auto* country : season.All<record::warcountry>())
        for (int currency : currencies) {
            const char* name = CURRENCY_NAME(currency);
            country->Set(name, yields[country->countryId()][name] *
                                   LogicGlobalDef.Int("War_CountryIncomeShare") / 100);
        }
}
const OnSeasonBegin first{UpdateCountryIncome};

// The yield of the city in which the lord lives. Blessed cities yield half as much again.
int64_t HomeYield(Lord& lord, const char* currency) {
    const auto* home = lord.FindOne<record::dsplayercity>({.memPlayerId = lord.playerId()});
    const script::Table ore = home ? War().GetWarMapTmpl(home->cityId()).ore() : nullptr;
    const int64_t amount = ore ? ore.Int(currency) : 0;
    return lord.FindOne<record::holycity>({.cityId = home ? home->cityId() : 0}) ? amount * 3 / 2 : amount;
}

void UpdateIncome(Lord& lord) {
    auto& income = FindOrAdd<record::warincome>(lord);
    for (int currency : currencies) {
        const char* name = CURRENCY_NAME(currency);
        income.Set(name, Country(lord).Int(name) + HomeYield(lord, name));
    }
}
const OnJoinWar join{UpdateIncome};

std::vector<int64_t> EveryHour() { return FullHours(0, 24); }
const DailyTimer count{EveryHour, UpdateCountryIncome};
const DailyTimer pay{EveryHour, [](Lord& lord) {
    if (!lord.FindOne<record::warjoiner>()) return;
    UpdateIncome(lord);
    const auto& income = lord.FindOrThrow<record::warincome>();
    DropList yields;
    for (int currency : currencies)
        if (const int64_t amount = income.Int(CURRENCY_NAME(currency)))
            yields.emplace_back(DROP_TYPE::Currency, currency, static_cast<double>(amount));
    Give(lord, yields);
}};

}  // namespace
}  // namespace dev
