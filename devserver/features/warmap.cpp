// Fiefs and buildings in cities of the war map.
#include "config/season.h"
#include "config/warmap.h"
#include "devserver/features/citybattle.h"
#include "devserver/features/deeds.h"
#include "devserver/server.h"
#include "message/warmap.h"
#include "record/country.h"
#include "record/season.h"
#include "row/warmap.h"
#include "rules/economy/currencytypes.h"
#include "rules/economy/droptypes.h"
#include "rules/tables/findrow.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/citygifts.h"
#include "rules/war/cityrecovery.h"
#include "rules/war/fiefclaim.h"
#include "rules/war/fiefyields.h"

namespace dev {
namespace {

const OnRequest seeBarrierFall{[](Lord& lord, const request::War_PathBreakOpenAnima& request) {
    if (auto* barrier = lord.Find<row::warpathbreak>(request.warpathbreakId)) barrier->Set({.newOpen = 0});
}};

int64_t CountFiefsIn(Lord& lord, int64_t city) {
    int64_t fiefs = 0;
    RealmView season = ViewOfSeason(lord.realm(), lord.RoomOf(Room::Season).value_or(0));
    for (Lord* other : LordsOf(season))
        fiefs += other->FindOne<record::warplyPowerCity>({.cityId = city}) != nullptr;
    return fiefs;
}

// Pays what the buildings of the lord's fiefs have yielded in full periods: the same sum
// as the fief's page shows.
void CollectYields(Lord& lord) {
    for (auto* building : lord.All<record::warPrivateBuild>()) {
        const auto* city = lord.Find<record::warcity>(building->warcityId());
        const config::warbuildinglevel row =
            War().GetWarCityBuildingUpgradeTmpl(building->tmplId()).Sub(building->level());
        const int64_t time = row.buildTime(), since = lord.Now() - building->rewardFreshTime();
        if (!city || time == 0 || since < time) continue;
        const int64_t paid = std::min(since, LogicGlobalDef.Int("War_IncomeMaxTime")) / time * time;
        const bool isCastellan = Joiner(lord).castellanCityId() == city->cityId();
        building->Add({.rewardFreshTime = since / time * time});
        Give(lord, {{DROP_TYPE::Currency, row.cyType(),
                     static_cast<double>(FiefYield(row, isCastellan, static_cast<double>(paid)))}});
    }
}

// ---- fiefs and public buildings

const OnRequest becomeLord{[](Lord& lord, const request::War_BeCityPower& request) {
    const int64_t id = request.cityId;
    const auto& city = lord.FindOrThrow<record::warcity>({.cityId = id});
    const auto& joiner = Joiner(lord);
    const config::citylevel level = War().GetWarCityBuildingPowerTmpl(id);
    const int64_t home = Country(lord).homeCity(), country = joiner.countryId();
    Require(!lord.FindOne<record::warplyPowerCity>({.cityId = id}), "已经拥有该城封地");
    Require(city.countryId() == country && War().IsWarBigCity(id), "该城不属于你的国家");
    Require(joiner.occupyColdTime() <= lord.Now(), "冷却中");
    Require(joiner.devote() + joiner.totalDevote() >= level.countrydevote(), "国家贡献不足");
    Require(home == id || War().GetMovePath(home, id, country), "无法抵达该城");
    Require(std::ssize(lord.All<record::warplyPowerCity>()) < WarTitle(lord, joiner.workId()).citypowernum(),
            "封地数量已满");
    const double places =
        level.allpowernum() + War().SumWarCityPublicBuild(id, CityBuilding::Fiefs, "amount");
    Require(static_cast<double>(CountFiefsIn(lord, id)) < places, "该城封地已满");
    GiveFief(lord, id);
    return reply::War_BeCityPower{.record = {}};
}};

const OnRequest giveUp{[](Lord& lord, const request::War_GiveupCityPower& request) {
    GiveUpFief(lord, request.cityId);
    Joiner(lord).Set({.occupyColdTime = lord.Now() + LogicGlobalDef.Int("War_OccupyColdTime")});
}};
const OnRequest fiefs{[](Lord& lord, const request::War_ReqPublicBuild& request) {
    return reply::War_ReqPublicBuild{.fiefs = CountFiefsIn(lord, request.cityId)};
}};

// The lord's "warDevotePlayer" for the city: what they have spent there and done for it.
record::warDevotePlayer& DonationRow(Lord& lord, const record::warcity& city) {
    return FindOrAdd<record::warDevotePlayer>(lord,
                                              {.warcityId = city.id(), .cityPlayerId = lord.playerId()});
}
void PaySilver(Lord& lord, const record::warcity& city, int64_t amount) {
    Pay(lord, {{DROP_TYPE::Currency, CURRENCY_TYPE::Silver, static_cast<double>(amount)}});
    DonationRow(lord, city).Add({.totalSilver = amount});
}

void RaiseFief(Lord& lord, const record::warcity& city, record::warPrivateBuild& building,
               const ConfigTable<config::warbuildinglevel>& levels, bool toTheLimit) {
    const int64_t limit =
        std::min<int64_t>(WarTitle(lord, Joiner(lord).workId()).privatebuildlvlimit(), levels.Length());
    int64_t level = building.level(), price = 0;
    Require(levels.Has(level + 1), "该设施等级已满，无法继续升级");
    Require(level < limit, "爵位不足");
    do price += levels.Sub(level++).costVal();
    while (toTheLimit && level < limit);
    PaySilver(lord, city, price);
    CollectYields(lord);  // pays what was produced at the old level
    building.Set({.level = level});
}

void Donate(Lord& lord, const record::warcity& city, int64_t tmplId,
            const ConfigTable<config::warbuildinglevel>& levels) {
    auto& joiner = Joiner(lord);
    Require(city.countryId() == joiner.countryId(), "该城不属于你的国家");
    const int64_t rests = std::max(joiner.buildColdTime(), lord.Now());
    Require(rests - lord.Now() < LogicGlobalDef.Int("War_Citybuild_MaxColdTime"), "建造冷却中");
    auto& building = FindOrAdd<record::warPublicBuild>(lord, {.warcityId = city.id(), .tmplId = tmplId});
    if (building.level() == 0) building.Set({.level = 1});
    Require(levels.Has(building.level() + 1), "该设施等级已满，无法继续升级");
    PaySilver(lord, city, LogicGlobalDef.Int("War_Upgradebuild_CostSilver"));
    const int64_t exp = building.exp() + LogicGlobalDef.Int("War_Upgradebuild_AddExp"),
                  whole = levels.Sub(building.level()).exp();
    building.Set({.exp = whole > 0 && exp >= whole ? exp - whole : exp});
    if (whole > 0 && exp >= whole) building.Add({.level = 1});
    DonationRow(lord, city).Add({.cityDevote = LogicGlobalDef.Int("War_Upgradebuild_CityDevote")});
    EarnSeasonDevotion(lord, LogicGlobalDef.Int("War_Upgradebuild_CountryDevote"), city.cityId());
    joiner.Set({.buildColdTime = rests + LogicGlobalDef.Int("War_Upgradebuild_AddColdtime")});
    CountDeed(lord, "donation", 1, city.cityId());
}

const OnRequest build{[](Lord& lord, const request::War_UpgradeCityBuilding& request) {
    const auto& city = lord.FindOrThrow<record::warcity>({.cityId = request.cityId});
    const int64_t tmplId = request.tmplId;
    Require(bool(FindRow(ConfigList<config::warbuilding>(city.cityId()), "tmplid", tmplId)), "没有这个建筑");
    const auto levels = War().GetWarCityBuildingUpgradeTmpl(tmplId, city.cityId());
    Require(bool(levels), "该设施等级已满，无法继续升级");
    if (auto* own = lord.FindOne<record::warPrivateBuild>({.warcityId = city.id(), .tmplId = tmplId}))
        RaiseFief(lord, city, *own, levels, request.toLimit.value_or(false));
    else
        Donate(lord, city, tmplId, levels);
}};

const OnRequest clearRest{[](Lord& lord, const request::War_ClearBuildCd&) {
    PayGold(lord, CityDonations::PriceToEndCooldown());
    Joiner(lord).Set({.buildColdTime = 0});
}};

const OnRequest collect{[](Lord& lord, const request::War_TakeCityReward&) { CollectYields(lord); }};
const OnLeaveWar yields{CollectYields};

}  // namespace

void GiveFief(Lord& lord, int64_t cityId) {
    lord.Add<record::warplyPowerCity>({.cityId = cityId, .warjoinerId = Joiner(lord).id()});
    for (const config::warbuilding& row :
         War().GetWarCityBuildingTmpls(cityId, WarTables::Buildings::Private))
        lord.Add<record::warPrivateBuild>(
            {.warcityId = lord.FindOrThrow<record::warcity>({.cityId = cityId}).id(),
             .tmplId = row.tmplid(),
             .level = 1,
             .rewardFreshTime = lord.Now()});
}

void GiveUpFief(Lord& lord, int64_t cityId) {
    const auto& city = lord.FindOrThrow<record::warcity>({.cityId = cityId});
    auto* fief = lord.FindOne<record::warplyPowerCity>({.cityId = cityId});
    if (!fief) return;
    CollectYields(lord);
    if (auto* part = lord.FindOne<record::warDevotePlayer>(
            {.warcityId = city.id(), .cityPlayerId = lord.playerId()})) {
        if (const double back = FiefRefund(*part); back > 0)
            Give(lord, {{DROP_TYPE::Currency, CURRENCY_TYPE::Silver, back}});
        part->Set({.totalSilver = 0});
    }
    lord.DeleteAll<record::warPrivateBuild>({.warcityId = city.id()});
    lord.Delete(*fief);
}

}  // namespace dev
