#include "rules/war/marches.h"

#include "base/text.h"
#include "rules/economy/currencytypes.h"
#include "rules/economy/droptypes.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/officemgr.h"
#include "rules/war/warmapconfig.h"

std::vector<int64_t> NextCities(const Record& army) {
    std::vector<int64_t> cities;
    for (const std::string& city : base::Split(army.Text("movePath")))
        cities.push_back(std::atoll(city.c_str()));
    return cities;
}

int64_t ArrivalTime(const Record& army) {
    const int64_t end = army.Int("moveEndTime");
    return end ? end + LogicGlobalDef.Int("War_ArmyMoveTime") * static_cast<int64_t>(NextCities(army).size())
               : 0;
}

March MarchOf(const Record& army) {
    const int64_t road = army.Int("pathKey");
    if (army.Int("moveEndTime") <= 0 || road <= 0) return {};
    const std::vector<int64_t> further = NextCities(army);
    return {further.empty() ? GetPathCity(road).second : further.back(), ArrivalTime(army)};
}

Cost PriceToTeleport(const Record& city) {
    const bool isAttacked = city.Int("attackCountry") > 0;
    if (Offices().isAssembleCity(city.Int("cityId"))) return {DROP_TYPE::Currency, CURRENCY_TYPE::Silver, 0};
    return {DROP_TYPE::Currency, isAttacked ? CURRENCY_TYPE::RMB : CURRENCY_TYPE::Silver,
            LogicGlobalDef.Number(isAttacked ? "War_TransTeamGold" : "War_TransTeamSilver")};
}
