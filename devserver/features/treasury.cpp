// A country's treasury: cities that yield for it, and awards by the king. Also food for weaker countries.
#include "base/format.h"
#include "config/country.h"
#include "config/season.h"
#include "config/warmap.h"
#include "devserver/features/countries.h"
#include "devserver/markup.h"
#include "devserver/server.h"
#include "message/country.h"
#include "record/activity.h"
#include "record/country.h"
#include "record/player.h"
#include "record/season.h"
#include "record/warmap.h"
#include "rules/economy/currencytypes.h"
#include "rules/economy/meals.h"
#include "rules/tables/findrow.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/countryresourcemgr.h"
#include "rules/war/officemgr.h"

namespace dev {
namespace {

int64_t NextMidnight(const RealmView& world) { return world.DayOf(world.Now()) + secondsPerDay; }

// ---- yields

// Returns the cities that can get a resource: no capitals, no ruins, and none that the table excludes.
std::vector<const record::warcity*> CitiesWithoutResources(RealmView& season) {
    std::vector<const record::warcity*> cities;
    const std::vector<double> left = LogicGlobalDef.List("WarCountryRes_SkipPlayerCityList").Numbers();
    for (const auto* city : season.All<record::warcity>()) {
        const int64_t id = city->cityId();
        if (War().IsCityHomePlace(id) || War().IsLostCity(id) ||
            std::ranges::count(left, static_cast<double>(id)) ||
            season.FindOne<record::resourcecity>({.cityId = id}))
            continue;
        cities.push_back(city);
    }
    return cities;
}

// Puts each kind of resource that isn't on the map into a city.
void PlaceResources(RealmView& season) {
    if (!Treasury().isOpening()) return;
    for (const CountryresourceMgr::Resource& kind : Treasury().getResourceList()) {
        const int64_t currency = kind.tmpl.Int("currencyType");
        const auto cities = CitiesWithoutResources(season);
        if (cities.empty() || season.FindOne<record::resourcecity>({.rwdParam = currency})) continue;
        const int64_t city = season.realm().RandomOf(cities)->cityId();
        season.Add<record::resourcecity>(
            {.cityId = city,
             .startTime = season.Now(),
             .rwdAmount = kind.tmpl.Int("cityAmount") * War().GetWarMapTmpl(city).level(),
             .rwdParam = currency});
    }
}
const DailyTimer morning{10, 0, PlaceResources}, evening{18, 0, PlaceResources};

void AddLogEntry(RealmView& country, const std::string& text) {
    constexpr size_t kept = 50;
    country.Add<record::countryreslog>({.logTime = country.Now(), .content = text});
    DeleteAllButNewest(country, country.All<record::countryreslog>(), kept);
}

// Pays a city's yield to the treasury of its country. The yield of an unowned city is
// kept for its next owner.
const RowTimer harvest{&record::resourcecity::startTime, "WarCountryRes_TotalTime",
                       [](RealmView& season, record::resourcecity& yield) {
    const int64_t holder = season.FindOrThrow<record::warcity>({.cityId = yield.cityId()}).countryId();
    if (!holder) return;
    RealmView country = ViewOfCountry(season, holder);
    const int64_t currency = yield.rwdParam(), amount = yield.rwdAmount();
    auto& stock = FindOrAdd<record::countryresource>(country, {.dropParam = currency});
    stock.Add({.dropAmount = amount});
    stock.Set({.dailyAmount = amount + (stock.dailyTime() > season.Now() ? stock.dailyAmount() : 0),
               .dailyTime = NextMidnight(season)});
    AddLogEntry(country,
                base::Format("国库收入{dropInfo}<rep val='dropParam=%d:dropAmount=%d'/>", currency, amount));
    season.Delete(yield);
}};

// ---- awards

const OnRequest members{[](Lord& lord, const request::WarCountryRes_TakenReq&) {
    reply::WarCountryRes_TakenReq members{.lords = {}};
    for (Lord* other : LordsOf(lord, Joiner(lord).countryId())) {
        const auto& joiner = Joiner(*other);
        const auto& player = other->FindOrThrow<record::player>();
        members.lords.push_back({.playerId = other->playerId(),
                                 .name = player.name(),
                                 .level = player.level(),
                                 .devotion = Devotion(joiner),
                                 .titleId = joiner.workId()});
    }
    return members;
}};

const OnRequest holders{[](Lord& lord, const request::War_VisitCountryWork&) {
    reply::War_VisitCountryWork holders{.lords = {}};
    for (Lord* other : LordsOf(lord, Joiner(lord).countryId())) {
        const auto& player = other->FindOrThrow<record::player>();
        holders.lords.push_back({.playerId = other->playerId(),
                                 .name = player.name(),
                                 .level = player.level(),
                                 .title = 1,
                                 .devotion = Devotion(Joiner(*other))});
    }
    return holders;
}};

const OnRequest award{[](Lord& lord, const request::WarCountryRes_Take& request) {
    Require(Offices().IsKing(), "只有国王才可进行此操作");
    Lord& member = lord.realm().FindOrThrow(request.playerId);
    const config::treasuryaward award =
        FindRow(ConfigList<config::treasuryaward>(Campaign(lord).countryResGrpId()), "id", request.awardId);
    Require(bool(award), "封赏不存在");
    const auto* joiner = member.FindOne<record::warjoiner>();
    Require(joiner && member.RoomOf(Room::Country) == lord.RoomOf(Room::Country), "该玩家不是本国领主");
    const int64_t currency = award.dropParam(), amount = static_cast<int64_t>(award.dropAmount()),
                  taken = Treasury().getTaken(member.playerId());
    Require(taken < Treasury().getMaxTaken(member.playerId(), joiner->workId()), "次数已满");
    auto* stock = lord.FindOne<record::countryresource>({.dropParam = currency});
    Require(stock && stock->dropAmount() >= amount, "库存不足，无法封赏");
    stock->Add({.dropAmount = -amount});
    auto& count = FindOrAdd<record::countryrestaken>(lord, {.warPlayerId = member.playerId()});
    count.Set({.takeTimes = taken + 1, .refreshTime = NextMidnight(lord)});
    Give(member, {{DROP_TYPE::Currency, currency, static_cast<double>(amount)}});
    AddLogEntry(lord,
                Markup("国王封赏{name}{dropInfo}", {{"name", member.FindOrThrow<record::player>().name()},
                                                    {"dropParam", std::to_string(currency)},
                                                    {"dropAmount", std::to_string(amount)}}));
}};

// ---- food for weaker countries

std::vector<int64_t> AllowanceTimes() {
    std::vector<int64_t> seconds;
    for (double second : LogicGlobalDef.List("FoodAllowanceTime").Numbers())
        seconds.push_back(static_cast<int64_t>(second));
    return seconds;
}
const DailyTimer allow{AllowanceTimes, [](RealmView& season) {
    constexpr int64_t food = CURRENCY_TYPE::Wood;
    const auto countries = season.All<record::warcountry>();
    int64_t highest = 0;
    for (const auto* country : countries) highest = std::max(highest, country->level());
    for (const auto* country : countries) {
        RealmView its = ViewOfCountry(season, country->countryId());
        const int64_t amount = (highest - country->level()) * LogicGlobalDef.Int("War_FoodAllowance");
        auto& allowance = FindOrAdd<record::foodallowance>(its);
        allowance.Set({.rwdType = amount ? DROP_TYPE::Currency : 0,
                       .rwdParam = food,
                       .rwdAmount = amount,
                       .endTime = season.Now() + LogicGlobalDef.Int("FoodAllowanceTakeTime")});
    }
}};

const OnRequest takeAllowance{[](Lord& lord, const request::WarBalance_FoodAllowance&) {
    Require(Meals::IsAllowanceTime(), "未到领取时间");
    Require(Meals::IsAllowanceDot(), "没有可以领取的奖励");
    Give(lord, {Meals::Allowance()});
    FindOrAdd<record::foodallowanceplayer>(lord, {.warPlayerId = lord.playerId()})
        .Set({.takeTime = lord.Now()});
}};

}  // namespace
}  // namespace dev
