#include "rules/war/cityattack.h"

#include "record/country.h"
#include "record/season.h"
#include "record/warmap.h"
#include "rules/clock/hours.h"
#include "rules/clock/servertime.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/warrecords.h"

namespace {

bool IsCapital(const record::warcity& city) {
    const auto country = OneRecord<record::warcountry>({.countryId = city.countryId()});
    return War().IsCityHomePlace(city.cityId()) && country && country->homeCity() == city.cityId();
}

bool HoldsOtherBigCity(const record::warcity& capital) {
    for (const auto& city : AllRecords<record::warcity>({.countryId = capital.countryId()}))
        if (const int64_t id = city->cityId();
            id != capital.cityId() && War().IsWarBigCity(id) && !War().IsTutorialCity(id))
            return true;
    return false;
}

}  // namespace

std::string WhyNotAttackCapital(const record::warcity& city, bool byEnemy) {
    if (!IsCapital(city)) return "";
    const auto season = War().Season();
    if (!season || season->warStatus() != SeasonStage::Second) return "需要开启赛季第二阶段才可进攻";
    return byEnemy && HoldsOtherBigCity(city) ? "需要消灭该国家其他大城市才可进攻" : "";
}

bool IsTruceOfCities() { return IsNowWithin(LogicGlobalDef.List("War_BattleDoubleTiredTime")); }

bool IsAtTruce(const record::warcity& city, int64_t country) {
    return city.countryId() != country && War().IsWarBigCity(city.cityId()) && IsTruceOfCities();
}

std::string WhyNotAttack(const record::warcity& city, int64_t country) {
    if (city.countryId() == country) return "";
    return IsInFuture(city.safeEndTime()) ? "免战中，无法进入" : WhyNotAttackCapital(city, true);
}

std::string WhyNotResideIn(const record::warcity& city) {
    const auto joiner = War().Joiner();
    const auto former = War().City(joiner->cityId());
    const int64_t id = city.cityId(), country = joiner->countryId();
    if (city.countryId() != country) return "该城不属于你的国家";
    if (city.attackCountry() || (former && former->attackCountry())) return "城市交战中，不能转移";
    if (!OneRecord<record::wararmy>({.armyPlayerId = PlayerId(), .cityId = id, .moveEndTime = 0}))
        return "该城市没有我方部队，不能转移";
    return War().GetMovePath(joiner->cityId(), id, country) ? "" : "该城市与所在城市不连通";
}
