#include "rules/war/cityattack.h"

#include "rules/clock/hours.h"
#include "rules/clock/servertime.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/warrecords.h"

namespace {

bool IsCapital(const Record& city) {
    const RecordPtr country = OneRecord("warcountry", {{"countryId", city.Int("countryId")}});
    return War().IsCityHomePlace(city.Int("cityId")) && country &&
           country->Int("homeCity") == city.Int("cityId");
}

bool HoldsOtherBigCity(const Record& capital) {
    for (const RecordPtr& city : AllRecords("warcity", {{"countryId", capital.Int("countryId")}}))
        if (const int64_t id = city->Int("cityId");
            id != capital.Int("cityId") && War().IsWarBigCity(id) && !War().IsTutorialCity(id))
            return true;
    return false;
}

}  // namespace

std::string WhyNotAttackCapital(const Record& city, bool byEnemy) {
    if (!IsCapital(city)) return "";
    const RecordPtr season = War().Season();
    if (!season || season->Int("warStatus") != SeasonStage::Second) return "需要开启赛季第二阶段才可进攻";
    return byEnemy && HoldsOtherBigCity(city) ? "需要消灭该国家其他大城市才可进攻" : "";
}

bool IsTruceOfCities() { return IsNowWithin(LogicGlobalDef.List("War_BattleDoubleTiredTime")); }

bool IsAtTruce(const Record& city, int64_t country) {
    return city.Int("countryId") != country && War().IsWarBigCity(city.Int("cityId")) && IsTruceOfCities();
}

std::string WhyNotAttack(const Record& city, int64_t country) {
    if (city.Int("countryId") == country) return "";
    return IsInFuture(city.Int("safeEndTime")) ? "免战中，无法进入" : WhyNotAttackCapital(city, true);
}

std::string WhyNotResideIn(const Record& city) {
    const RecordPtr joiner = War().Joiner(), former = War().City(joiner->Int("cityId"));
    const int64_t id = city.Int("cityId"), country = joiner->Int("countryId");
    if (city.Int("countryId") != country) return "该城不属于你的国家";
    if (city.Int("attackCountry") || (former && former->Int("attackCountry"))) return "城市交战中，不能转移";
    if (!OneRecord("wararmy", {{"armyPlayerId", PlayerId()}, {"cityId", id}, {"moveEndTime", 0}}))
        return "该城市没有我方部队，不能转移";
    return War().GetMovePath(joiner->Int("cityId"), id, country) ? "" : "该城市与所在城市不连通";
}
