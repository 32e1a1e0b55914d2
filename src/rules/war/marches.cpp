#include "rules/war/marches.h"

#include "base/text.h"
#include "record/warmap.h"
#include "rules/economy/currencytypes.h"
#include "rules/economy/droptypes.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/officemgr.h"
#include "rules/war/warmapconfig.h"

std::vector<int64_t> NextCities(const record::wararmy& army) {
    std::vector<int64_t> cities;
    for (const std::string& city : base::Split(army.movePath())) cities.push_back(std::atoll(city.c_str()));
    return cities;
}

int64_t ArrivalTime(const record::wararmy& army) {
    const int64_t end = army.moveEndTime();
    return end ? end + LogicGlobalDef.Int("War_ArmyMoveTime") * static_cast<int64_t>(NextCities(army).size())
               : 0;
}

March MarchOf(const record::wararmy& army) {
    const int64_t road = army.pathKey();
    if (army.moveEndTime() <= 0 || road <= 0) return {};
    const std::vector<int64_t> further = NextCities(army);
    return {further.empty() ? GetPathCity(road).second : further.back(), ArrivalTime(army)};
}

Cost PriceToTeleport(const record::warcity& city) {
    const bool isAttacked = city.attackCountry() > 0;
    if (Offices().isAssembleCity(city.cityId())) return {DROP_TYPE::Currency, CURRENCY_TYPE::Silver, 0};
    return {DROP_TYPE::Currency, isAttacked ? CURRENCY_TYPE::RMB : CURRENCY_TYPE::Silver,
            LogicGlobalDef.Number(isAttacked ? "War_TransTeamGold" : "War_TransTeamSilver")};
}
