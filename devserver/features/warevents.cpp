#include "devserver/features/warevents.h"

#include "config/season.h"
#include "devserver/features/countries.h"
#include "devserver/features/mail.h"
#include "devserver/markup.h"
#include "devserver/server.h"
#include "message/warmap.h"
#include "record/country.h"
#include "record/player.h"
#include "record/warmap.h"
#include "row/season.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/eventcalendar.h"

namespace dev {
namespace {

using namespace WAR_ACTIVITY_TYPE;

// Returns the lords who have a value in `field` of their event row, the highest value first.
std::vector<std::pair<Lord*, int64_t>> LordsByScore(RealmView& season, const char* tag, const char* field) {
    std::vector<std::pair<Lord*, int64_t>> ranked;
    for (Lord* lord : LordsOf(season))
        if (const Row* row = lord->FindOne(tag); row && row->Int(field) > 0)
            ranked.emplace_back(lord, row->Int(field));
    std::stable_sort(ranked.begin(), ranked.end(),
                     [](const auto& a, const auto& b) { return a.second > b.second; });
    return ranked;
}

void DeleteForAll(RealmView& season, const char* tag) {
    for (Lord* lord : LordsOf(season)) lord->DeleteAll(tag);
}

int64_t CountryIdOf(Lord& lord) { return Joiner(lord).countryId(); }

void Reward(Lord& lord, const std::string& event, int64_t place, const DropList& gifts) {
    Send(lord, {.name = event,
                .text = Markup("您在{event}中排在第{rank}名，这是您的奖励。",
                               {{"event", event}, {"rank", std::to_string(place)}}),
                .gifts = gifts});
}

// ---- the blessed cities: two small ones in each country's sector

DropList HolyCityReward(RealmView& season, bool wins, int64_t place) {
    const config::season campaign = Campaign(season);
    const script::Table groups = Config("war/warholyconfig").Sub(campaign.mapId()).Sub(campaign.warLevel());
    for (const auto& tier : ConfigList<config::holyreward>(groups.Int(wins ? "胜利方" : "失败方")).Rows())
        if (tier.fromrank() <= place && place <= tier.torank()) return ReadDrops(tier.dropList());
    return {};
}

// True if several countries can reach the city.
bool IsContested(RealmView& season, const record::warcity& city) {
    std::set<int64_t> countries{city.countryId(), 0};
    if (const WarMapConfig::City* place = War().GetCityConfig(city.cityId()))
        for (int64_t next : place->neibour)
            if (const auto* neighbour = season.FindOne<record::warcity>({.cityId = next}))
                countries.insert(neighbour->countryId());
    return countries.size() > 2;
}

record::warcity* RandomBlessedCity(RealmView& season, const record::warcountry& country) {
    constexpr int64_t sector = 100;
    auto villages = QuietVillages(season);
    std::erase_if(villages,
                  [&country](const auto* city) { return city->cityId() / sector != country.homeCity(); });
    auto contested = villages;
    std::erase_if(contested, [&season](const auto* city) { return !IsContested(season, *city); });
    return RandomRow(season.realm(), contested.empty() ? villages : contested);
}

void BeginHolyCities(RealmView& season, int64_t end) {
    constexpr int each = 2;
    DeleteForAll(season, "holyActivity");
    const DropList rewards = HolyCityReward(season, true, 1);
    const Drop best = rewards.empty() ? Drop() : rewards.front();
    for (const auto* country : season.All<record::warcountry>())
        for (int blessed = 0; blessed < each; ++blessed)
            if (auto* city = RandomBlessedCity(season, *country)) {
                city->Set({.activityType = TypeDef_Holy});
                season.Add<record::holycity>({.cityId = city->cityId(),
                                              .endTime = end,
                                              .rwdParam = best.param,
                                              .rwdAmount = static_cast<int64_t>(best.amount)});
            }
}

void EndHolyCities(RealmView& season) {
    std::set<int64_t> winners;
    for (auto* holy : season.All<record::holycity>()) {
        auto& city = season.FindOrThrow<record::warcity>({.cityId = holy->cityId()});
        winners.insert(city.countryId());
        city.Set({.activityType = 0});
        season.Delete(*holy);
    }
    int64_t place = 0;
    for (const auto& [lord, score] : LordsByScore(season, "holyActivity", "score"))
        if (const DropList gifts = HolyCityReward(season, winners.contains(CountryIdOf(*lord)), ++place);
            !gifts.empty())
            Reward(*lord, "圣佑之城", place, gifts);
}

void SendHolyRank(Lord& lord, int64_t score) {
    int64_t place = 0;
    for (const auto& [other, theirs] : LordsByScore(lord, "holyActivity", "score"))
        if (++place; other == &lord) break;
    lord.Send(push::War_WarHoly_SelfScoreRank{.score = score, .rank = place});
}

const OnRequest holyRanking{[](Lord& lord, const request::War_WarHoly_ReqPlyScore&) {
    reply::War_WarHoly_ReqPlyScore ranking{.players = {}};
    for (const auto& [other, score] : LordsByScore(lord, "holyActivity", "score"))
        ranking.players.push_back({.playerId = other->playerId(),
                                   .name = other->FindOrThrow<record::player>().name(),
                                   .score = score,
                                   .rank = std::ssize(ranking.players) + 1});
    return ranking;
}};

// ---- the country fight: a number of cities to hold at its end

int64_t CountCities(RealmView& season, int64_t country) {
    return std::ssize(season.All<record::warcity>({.countryId = country}));
}

void BeginFight(RealmView& season, int64_t end) {
    DeleteForAll(season, "waractivityscore");
    for (const auto* country : season.All<record::warcountry>()) {
        const int64_t id = country->countryId();
        season.Add<record::countryfight>(
            {.countryId = id,
             .endTime = end,
             .cityAmount = CountCities(season, id) + LogicGlobalDef.Int("War_ActivityCountryFight")});
    }
}

void EndFight(RealmView& season) {
    const ConfigTable<config::frontierreward> tiers =
        War().GetWarCountryFightTmpl().succDrop().Sub(Campaign(season).warLevel());
    std::map<int64_t, double> share;
    for (auto* fight : season.All<record::countryfight>()) {
        const int64_t country = fight->countryId();
        share[country] = CountCities(season, country) >= fight->cityAmount()
                             ? 1
                             : LogicGlobalDef.Number("Mail_WarActivityCountryFightFailRatio");
        season.Delete(*fight);
    }
    int64_t place = 0, tier = 1;
    for (const auto& [lord, score] : LordsByScore(season, "waractivityscore", "score")) {
        for (++place; tier <= tiers.Length() && tiers.Sub(tier).toRank() < place;) ++tier;
        if (tier > tiers.Length()) return;
        DropList gifts = ReadDrops(tiers.Sub(tier).dropList());
        for (Drop& gift : gifts)
            gift.amount = std::max(1.0, std::floor(gift.amount * share[CountryIdOf(*lord)]));
        Reward(*lord, "开疆扩土", place, gifts);
    }
}

const OnRequest fightRanking{[](Lord& lord, const request::War_ViewActivityScore&) {
    constexpr int64_t most = 10;
    lord.DeleteAll<record::waractivityscorerank>();
    int64_t place = 0;
    for (const auto& [other, score] : LordsByScore(lord, "waractivityscore", "score")) {
        if (++place > most) break;
        lord.Add<record::waractivityscorerank>(
            {.warPlayerId = other->playerId(),
             .rank = place,
             .score = score,
             .warPlayerName = other->FindOrThrow<record::player>().name()});
    }
}};

// ---- the lost cities: ruins that open for an hour

void BeginLostCities(RealmView& season, int64_t end) {
    DeleteForAll(season, "lostdevote");
    for (const auto* city : season.All<record::warcity>())
        if (War().IsLostCity(city->cityId()))
            season.Add<record::lostcity>(
                {.cityId = city->cityId(), .startTime = season.Now(), .endTime = end});
}

DropList LostCityReward(RealmView& season, int64_t place, bool wins) {
    const int64_t level = season.FindOrThrow<record::wartime>().oreLevel();
    for (const config::lostcityreward& row : Config<config::lostcityreward>().Rows())
        if (row.oreLevel() == level && (row.isWin() == 1) == wins && place <= row.toRank())
            return ReadDrops(row.dropList());
    return {};
}

void EndLostCities(RealmView& season) {
    std::set<int64_t> winners;
    for (auto* lost : season.All<record::lostcity>()) {
        auto& city = season.FindOrThrow<record::warcity>({.cityId = lost->cityId()});
        winners.insert(city.countryId());
        AbandonCity(season, city);
        season.Delete(*lost);
    }
    std::map<int64_t, int64_t> places;
    for (const auto& [lord, devotion] : LordsByScore(season, "lostdevote", "devote")) {
        const int64_t country = CountryIdOf(*lord), place = ++places[country];
        Reward(*lord, "失落之城", place, LostCityReward(season, place, winners.contains(country)));
    }
}

const OnRequest lostRanking{[](Lord& lord, const request::War_LostCityRank& request) {
    constexpr int64_t most = 50;
    const int64_t country = request.countryId ? request.countryId : CountryIdOf(lord);
    lord.DeleteAll<record::lostdevoterank>({.countryId = country});
    int64_t place = 0;
    for (const auto& [other, devotion] : LordsByScore(lord, "lostdevote", "devote")) {
        if (CountryIdOf(*other) != country) continue;
        if (++place > most) break;
        lord.Add<record::lostdevoterank>({.countryId = country,
                                          .warPlayerId = other->playerId(),
                                          .rank = place,
                                          .devote = devotion,
                                          .warPlayerName = other->FindOrThrow<record::player>().name()});
    }
}};

// ---- jewels of the cities

constexpr int64_t luckyBag = 1, jewel = 2;  // rows of "war/warcityjewelitem"

void PlaceJewel(RealmView& season, int64_t kind, const record::warcity* city, int64_t end) {
    if (!city) return;
    const int64_t times = War().GetWarJewelTmpl(kind).takeLimit();
    season.Add<record::cityjewel>({.cityId = city->cityId(),
                                   .tmplId = kind,
                                   .endTime = end,
                                   .leftTakeTimes = std::max<int64_t>(0, times)});
}

std::vector<record::warcity*> CitiesWithoutJewel(RealmView& season,
                                                 const record::warcity::Fields& which = {}) {
    auto cities = season.All<record::warcity>(which);
    std::erase_if(cities, [&](const auto* city) {
        return War().IsLostCity(city->cityId()) ||
               season.FindOne<record::cityjewel>({.cityId = city->cityId()});
    });
    return cities;
}

void PlaceJewels(RealmView& season, row::cityjewelstatus& status) {
    constexpr int64_t pause = 600;
    const int64_t end = EndOfEvent(TypeDef_CityJewel);
    if (!end) return status.Set({.nextTime = 0});
    for (const auto* country : season.All<record::warcountry>())
        PlaceJewel(season, jewel,
                   RandomRow(season.realm(), CitiesWithoutJewel(season, {.countryId = country->countryId()})),
                   end);
    status.Set({.nextTime = season.Now() + pause});
}
const RowTimer nextJewels{&row::cityjewelstatus::nextTime, PlaceJewels};

void BeginJewels(RealmView& season, int64_t end) {
    constexpr int bags = 2;
    for (int i = 0; i < bags; ++i)
        PlaceJewel(season, luckyBag, RandomRow(season.realm(), CitiesWithoutJewel(season)), end);
    PlaceJewels(season, season.Add<row::cityjewelstatus>({}));
}

void EndJewels(RealmView& season) {
    for (const char* tag : {"cityjewel", "cityjeweltaken", "cityjewelstatus"}) season.DeleteAll(tag);
}

// Counts a jewel that was collected. After a certain number of them, another lucky bag is put into a city.
void CountFoundJewel(RealmView& season, int64_t end) {
    auto& status = season.FindOrThrow<row::cityjewelstatus>();
    status.Add({.bigJewelValue = 1});
    if (status.bigJewelValue() <
        LogicGlobalDef.List("War_ActivityCityBigJewelMaxValue").Int(War().GetMapId()))
        return;
    status.Set({.bigJewelValue = 0});
    PlaceJewel(season, luckyBag, RandomRow(season.realm(), CitiesWithoutJewel(season)), end);
}

const OnRequest takeJewel{[](Lord& lord, const request::War_CityJewelTaken& request) {
    auto* found = lord.Find<record::cityjewel>(request.cityjewelId);
    Require(found, "已经领取奖励");
    const int64_t city = found->cityId(), kind = found->tmplId();
    const config::cityjewel item = War().GetWarJewelTmpl(kind);
    const bool endless = item.takeLimit() < 0;
    const row::cityjeweltaken::Fields own{.cityjewelId = found->id(), .takenPlayerId = lord.playerId()};
    Require(lord.FindOrThrow<record::warcity>({.cityId = city}).attackCountry() == 0, "城市交战中，无法领取");
    Require(lord.FindOne<record::wararmy>({.armyPlayerId = lord.playerId(), .cityId = city, .pathKey = 0}),
            "需派遣部队到此城，才可领取");
    Require((endless || found->leftTakeTimes() > 0) && !lord.FindOne<row::cityjeweltaken>(own),
            "已经领取奖励");
    if (!endless) found->Add({.leftTakeTimes = -1});
    auto& taken = lord.Add<row::cityjeweltaken>(own);
    taken.Set({.takenPlayerName = lord.FindOrThrow<record::player>().name()});
    const DropList prizes = Give(lord, ReadDrops(item.dropList()));
    if (kind == jewel) CountFoundJewel(lord, found->endTime());
    return reply::War_CityJewelTaken{.prizes = prizes};
}};

// ---- the calendar

struct Event {
    int64_t type;
    void (*begin)(RealmView& season, int64_t end);
    void (*end)(RealmView& season);
};
constexpr Event events[] = {{TypeDef_Holy, BeginHolyCities, EndHolyCities},
                            {TypeDef_LostCity, BeginLostCities, EndLostCities},
                            {TypeDef_Fight, BeginFight, EndFight},
                            {TypeDef_CityJewel, BeginJewels, EndJewels}};

void Turn(RealmView& season, row::waractivity& activity) {
    int64_t next = INT64_MAX;
    for (const Event& event : events) {
        const int64_t end = EndOfEvent(event.type), start = NextStartOfEvent(event.type),
                      running = activity.activityType();
        if (start) next = std::min(next, end ? end : start);
        if (end && !(running & event.type)) {
            activity.Set({.activityType = running | event.type});
            event.begin(season, end);
        } else if (!end && running & event.type) {
            activity.Set({.activityType = running & ~event.type});
            event.end(season);
        }
    }
    activity.Set({.nextTime = next});
}
const RowTimer turn{&row::waractivity::nextTime, Turn};
const OnSeasonBegin calendar{[](RealmView& season) { Turn(season, season.Add<row::waractivity>({})); }};

void AddScore(Lord& lord, const char* tag, const char* field, int64_t amount) {
    FindOrAdd(lord, tag, {{"warPlayerId", lord.playerId()}}).Add(field, amount);
}

}  // namespace

std::vector<record::warcity*> QuietVillages(RealmView& season, const record::warcity::Fields& which) {
    auto cities = season.All<record::warcity>(which);
    std::erase_if(cities, [](const record::warcity* city) {
        const int64_t id = city->cityId();
        return War().IsWarBigCity(id) || War().IsLostCity(id) || city->attackCountry() ||
               city->activityType();
    });
    return cities;
}

void CountInEvents(Lord& lord, const std::string& deed, int64_t amount, int64_t cityId) {
    const int64_t points = amount * LogicGlobalDef.List("War_EventScore").Int(deed),
                  running = War().GetCurWarActivityType();
    if (points <= 0) return;
    if (running & TypeDef_Fight) AddScore(lord, "waractivityscore", "score", points);
    if (!(running & TypeDef_Holy) || !lord.FindOne<record::holycity>({.cityId = cityId})) return;
    auto& own = FindOrAdd<record::holyActivity>(lord, {.warPlayerId = lord.playerId()});
    own.Set({.warPlayerName = lord.FindOrThrow<record::player>().name()});
    own.Add({.score = points});
    SendHolyRank(lord, own.score());
}

void CountLostDevotion(Lord& lord, int64_t amount, int64_t city) {
    if (lord.FindOne<record::lostcity>({.cityId = city})) AddScore(lord, "lostdevote", "devote", amount);
}

}  // namespace dev
