#include "devserver/features/warevents.h"

#include "devserver/features/countries.h"
#include "devserver/features/mail.h"
#include "devserver/markup.h"
#include "native/tags/war.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/eventcalendar.h"

namespace dev {
namespace {

using namespace WAR_ACTIVITY_TYPE;

// Returns the lords who have a value in `field` of their event row, the highest value first.
std::vector<std::pair<Lord*, int64_t>> Ranked(RealmView& season, const char* tag, const char* field) {
    std::vector<std::pair<Lord*, int64_t>> ranked;
    for (Lord* lord : LordsOf(season))
        if (const Row* row = lord->One(tag); row && row->Int(field) > 0) ranked.emplace_back(lord, row->Int(field));
    std::stable_sort(ranked.begin(), ranked.end(), [](const auto& a, const auto& b) { return a.second > b.second; });
    return ranked;
}

void Forget(RealmView& season, const char* tag) {
    for (Lord* lord : LordsOf(season)) lord->DeleteAll(tag);
}

int64_t CountryIdOf(Lord& lord) { return Joiner(lord).Int("countryId"); }

void Reward(Lord& lord, const std::string& event, int64_t place, const DropList& gifts) {
    Send(lord, {.name = event,
                .text = Markup("您在{event}中排在第{rank}名，这是您的奖励。", {{"event", event}, {"rank", std::to_string(place)}}),
                .gifts = gifts});
}

// ---- the blessed cities: two small ones in each country's sector

DropList HolyReward(RealmView& season, bool wins, int64_t place) {
    const script::Table campaign = Campaign(season);
    const script::Table groups = Config("war/warholyconfig").Sub(campaign.Int("mapId")).Sub(campaign.Int("warLevel"));
    for (const script::Entry& row : Config("war/warholyrank", groups.Int(wins ? "胜利方" : "失败方")).Entries())
        if (const script::Table tier = row.value.AsTable(); tier.Int("fromrank") <= place && place <= tier.Int("torank"))
            return ReadDrops(tier.Sub("dropList"));
    return {};
}

// True if several countries can reach the city.
bool IsContested(RealmView& season, const Row& city) {
    std::set<int64_t> countries{city.Int("countryId"), 0};
    if (const WarMapConfig::City* place = War().GetCityConfig(city.Int("cityId")))
        for (int64_t next : place->neibour)
            if (const Row* neighbour = season.One("warcity", {{"cityId", next}})) countries.insert(neighbour->Int("countryId"));
    return countries.size() > 2;
}

Row* BlessedByLot(RealmView& season, const Row& country) {
    constexpr int64_t sector = 100;
    std::vector<Row*> villages = QuietVillages(season);
    std::erase_if(villages, [&country](const Row* city) { return city->Int("cityId") / sector != country.Int("homeCity"); });
    std::vector<Row*> contested = villages;
    std::erase_if(contested, [&season](const Row* city) { return !IsContested(season, *city); });
    return RandomRow(season.realm(), contested.empty() ? villages : contested);
}

void BeginHoly(RealmView& season, int64_t end) {
    constexpr int each = 2;
    Forget(season, "holyActivity");
    const DropList rewards = HolyReward(season, true, 1);
    const Drop best = rewards.empty() ? Drop() : rewards.front();
    for (const Row* country : season.All("warcountry"))
        for (int blessed = 0; blessed < each; ++blessed)
            if (Row* city = BlessedByLot(season, *country)) {
                city->Set("activityType", TypeDef_Holy);
                season.Add("holycity", {{"cityId", city->Int("cityId")}, {"endTime", end}, {"rwdParam", best.param}, {"rwdAmount", best.amount}});
            }
}

void EndHoly(RealmView& season) {
    std::set<int64_t> winners;
    for (Row* holy : season.All("holycity")) {
        Row& city = season.Must("warcity", {{"cityId", holy->Int("cityId")}});
        winners.insert(city.Int("countryId"));
        city.Set("activityType", 0);
        season.Delete(*holy);
    }
    int64_t place = 0;
    for (const auto& [lord, score] : Ranked(season, "holyActivity", "score"))
        if (const DropList gifts = HolyReward(season, winners.contains(CountryIdOf(*lord)), ++place); !gifts.empty())
            Reward(*lord, "圣佑之城", place, gifts);
}

void TellHolyPlace(Lord& lord, int64_t score) {
    int64_t place = 0;
    for (const auto& [other, theirs] : Ranked(lord, "holyActivity", "score"))
        if (++place; other == &lord) break;
    lord.Send(TqrNetMsg(MSG_TAG::War_WarHoly_SelfScoreRank).Write(score).Write(place));
}

const On holyRanking{MSG_TAG::War_WarHoly_ReqPlyScore, [](Lord& lord, const TqrNetMsg& request) {
    const auto ranked = Ranked(lord, "holyActivity", "score");
    TqrNetMsg reply(request.ReadType());
    reply.Write("").Write(std::ssize(ranked));
    int64_t place = 0;
    for (const auto& [other, score] : ranked) reply.Write(other->playerId()).Write(other->Must("player").Text("name")).Write(score).Write(++place);
    lord.Send(reply);
}};

// ---- the country fight: a number of cities to hold at its end

int64_t Held(RealmView& season, int64_t country) { return std::ssize(season.All("warcity", {{"countryId", country}})); }

void BeginFight(RealmView& season, int64_t end) {
    Forget(season, "waractivityscore");
    for (const Row* country : season.All("warcountry")) {
        const int64_t id = country->Int("countryId");
        season.Add("countryfight",
                   {{"countryId", id}, {"endTime", end}, {"cityAmount", Held(season, id) + LogicGlobalDef.Int("War_ActivityCountryFight")}});
    }
}

void EndFight(RealmView& season) {
    const script::Table tiers = War().GetWarCountryFightTmpl().Sub("succDrop").Sub(Campaign(season).Int("warLevel"));
    std::map<int64_t, double> share;
    for (Row* fight : season.All("countryfight")) {
        const int64_t country = fight->Int("countryId");
        share[country] = Held(season, country) >= fight->Int("cityAmount") ? 1 : LogicGlobalDef.Number("Mail_WarActivityCountryFightFailRatio");
        season.Delete(*fight);
    }
    int64_t place = 0, tier = 1;
    for (const auto& [lord, score] : Ranked(season, "waractivityscore", "score")) {
        for (++place; tier <= tiers.Length() && tiers.Sub(tier).Int("toRank") < place;) ++tier;
        if (tier > tiers.Length()) return;
        DropList gifts = ReadDrops(tiers.Sub(tier).Sub("dropList"));
        for (Drop& gift : gifts) gift.amount = std::max(1.0, std::floor(gift.amount * share[CountryIdOf(*lord)]));
        Reward(*lord, "开疆扩土", place, gifts);
    }
}

const On fightRanking{MSG_TAG::War_ViewActivityScore, [](Lord& lord, const TqrNetMsg& request) {
    constexpr int64_t most = 10;
    lord.DeleteAll("waractivityscorerank");
    int64_t place = 0;
    for (const auto& [other, score] : Ranked(lord, "waractivityscore", "score")) {
        if (++place > most) break;
        lord.Add("waractivityscorerank",
                 {{"rank", place}, {"warPlayerId", other->playerId()}, {"warPlayerName", other->Must("player").Text("name")}, {"score", score}});
    }
    lord.Reply(request);
}};

// ---- the lost cities: ruins that open for an hour

void BeginLost(RealmView& season, int64_t end) {
    Forget(season, "lostdevote");
    for (const Row* city : season.All("warcity"))
        if (War().IsLostCity(city->Int("cityId")))
            season.Add("lostcity", {{"cityId", city->Int("cityId")}, {"startTime", season.Now()}, {"endTime", end}});
}

DropList LostReward(RealmView& season, int64_t place, bool wins) {
    const int64_t level = season.Must("wartime").Int("oreLevel");
    for (const script::Entry& entry : Config("war/warlostcityreward").Entries())
        if (const script::Table row = entry.value.AsTable();
            row.Int("oreLevel") == level && (row.Int("isWin") == 1) == wins && place <= row.Int("toRank"))
            return ReadDrops(row.Sub("dropList"));
    return {};
}

void EndLost(RealmView& season) {
    std::set<int64_t> winners;
    for (Row* lost : season.All("lostcity")) {
        Row& city = season.Must("warcity", {{"cityId", lost->Int("cityId")}});
        winners.insert(city.Int("countryId"));
        Abandon(season, city);
        season.Delete(*lost);
    }
    std::map<int64_t, int64_t> places;
    for (const auto& [lord, devotion] : Ranked(season, "lostdevote", "devote")) {
        const int64_t country = CountryIdOf(*lord), place = ++places[country];
        Reward(*lord, "失落之城", place, LostReward(season, place, winners.contains(country)));
    }
}

const On lostRanking{MSG_TAG::War_LostCityRank, [](Lord& lord, const TqrNetMsg& request) {
    constexpr int64_t most = 50;
    const int64_t asked = request.ReadLLong(), country = asked ? asked : CountryIdOf(lord);
    lord.DeleteAll("lostdevoterank", {{"countryId", country}});
    int64_t place = 0;
    for (const auto& [other, devotion] : Ranked(lord, "lostdevote", "devote")) {
        if (CountryIdOf(*other) != country) continue;
        if (++place > most) break;
        lord.Add("lostdevoterank", {{"countryId", country},
                                    {"rank", place},
                                    {"warPlayerId", other->playerId()},
                                    {"warPlayerName", other->Must("player").Text("name")},
                                    {"devote", devotion}});
    }
    lord.Reply(request, "");
}};

// ---- jewels of the cities

constexpr int64_t luckyBag = 1, jewel = 2;  // rows of "war/warcityjewelitem"

void LayJewel(RealmView& season, int64_t kind, Row* city, int64_t end) {
    if (!city) return;
    const int64_t times = War().GetWarJewelTmpl(kind).Int("takeLimit");
    season.Add("cityjewel", {{"cityId", city->Int("cityId")}, {"tmplId", kind}, {"endTime", end}, {"leftTakeTimes", std::max<int64_t>(0, times)}});
}

std::vector<Row*> CitiesWithoutJewel(RealmView& season, const Fields& which = {}) {
    std::vector<Row*> cities = season.All("warcity", which);
    std::erase_if(
        cities, [&](const Row* city) { return War().IsLostCity(city->Int("cityId")) || season.One("cityjewel", {{"cityId", city->Int("cityId")}}); });
    return cities;
}

void LayJewels(RealmView& season, Row& status) {
    constexpr int64_t pause = 600;
    const int64_t end = EndOfEvent(TypeDef_CityJewel);
    if (!end) return status.Set("nextTime", 0);
    for (const Row* country : season.All("warcountry"))
        LayJewel(season, jewel, RandomRow(season.realm(), CitiesWithoutJewel(season, {{"countryId", country->Int("countryId")}})), end);
    status.Set("nextTime", season.Now() + pause);
}
const Due nextJewels{"cityjewelstatus", "nextTime", LayJewels};

void BeginJewels(RealmView& season, int64_t end) {
    constexpr int bags = 2;
    for (int i = 0; i < bags; ++i) LayJewel(season, luckyBag, RandomRow(season.realm(), CitiesWithoutJewel(season)), end);
    LayJewels(season, season.Add("cityjewelstatus", {}));
}

void EndJewels(RealmView& season) {
    for (const char* tag : {"cityjewel", "cityjeweltaken", "cityjewelstatus"}) season.DeleteAll(tag);
}

// Counts a jewel that was collected. After a certain number of them, another lucky bag is put into a city.
void CountJewel(RealmView& season, int64_t end) {
    Row& status = season.Must("cityjewelstatus");
    status.Add("bigJewelValue", 1);
    if (status.Int("bigJewelValue") < LogicGlobalDef.List("War_ActivityCityBigJewelMaxValue").Int(War().GetMapId())) return;
    status.Set("bigJewelValue", 0);
    LayJewel(season, luckyBag, RandomRow(season.realm(), CitiesWithoutJewel(season)), end);
}

const On takeJewel{MSG_TAG::War_CityJewelTaken, [](Lord& lord, const TqrNetMsg& request) {
    Row* found = lord.Find("cityjewel", request.ReadLLong());
    Require(found, "已经领取奖励");
    const int64_t city = found->Int("cityId"), kind = found->Int("tmplId");
    const script::Table item = War().GetWarJewelTmpl(kind);
    const bool endless = item.Int("takeLimit") < 0;
    const Fields own{{"cityjewelId", found->id()}, {"takenPlayerId", lord.playerId()}};
    Require(lord.Must("warcity", {{"cityId", city}}).Int("attackCountry") == 0, "城市交战中，无法领取");
    Require(lord.One("wararmy", {{"armyPlayerId", lord.playerId()}, {"cityId", city}, {"pathKey", 0}}), "需派遣部队到此城，才可领取");
    Require((endless || found->Int("leftTakeTimes") > 0) && !lord.One("cityjeweltaken", own), "已经领取奖励");
    if (!endless) found->Add("leftTakeTimes", -1);
    Row& taken = lord.Add("cityjeweltaken", own);
    taken.Set("takenPlayerName", lord.Must("player").Text("name"));
    const DropList drops = Give(lord, ReadDrops(item.Sub("dropList")));
    if (kind == jewel) CountJewel(lord, found->Int("endTime"));
    TqrNetMsg reply(request.ReadType());
    reply.Write("").Write(std::ssize(drops));
    for (const Drop& drop : drops) reply.Write(drop.type).Write(drop.param).Write(static_cast<int64_t>(drop.amount));
    lord.Send(reply);
}};

// ---- the calendar

struct Event {
    int64_t type;
    void (*begin)(RealmView& season, int64_t end);
    void (*end)(RealmView& season);
};
constexpr Event events[] = {{TypeDef_Holy, BeginHoly, EndHoly},
                            {TypeDef_LostCity, BeginLost, EndLost},
                            {TypeDef_Fight, BeginFight, EndFight},
                            {TypeDef_CityJewel, BeginJewels, EndJewels}};

void Turn(RealmView& season, Row& activity) {
    int64_t next = INT64_MAX;
    for (const Event& event : events) {
        const int64_t end = EndOfEvent(event.type), start = NextStartOfEvent(event.type), running = activity.Int("activityType");
        if (start) next = std::min(next, end ? end : start);
        if (end && !(running & event.type)) {
            activity.Set("activityType", running | event.type);
            event.begin(season, end);
        } else if (!end && running & event.type) {
            activity.Set("activityType", running & ~event.type);
            event.end(season);
        }
    }
    activity.Set("nextTime", next);
}
const Due turn{"waractivity", "nextTime", Turn};
const SeasonBegins calendar{[](RealmView& season) { Turn(season, season.Add("waractivity", {})); }};

void AddScore(Lord& lord, const char* tag, const char* field, int64_t amount) {
    OneOrNew(lord, tag, {{"warPlayerId", lord.playerId()}}).Add(field, amount);
}

}  // namespace

std::vector<Row*> QuietVillages(RealmView& season, const Fields& which) {
    std::vector<Row*> cities = season.All("warcity", which);
    std::erase_if(cities, [](const Row* city) {
        const int64_t id = city->Int("cityId");
        return War().IsWarBigCity(id) || War().IsLostCity(id) || city->Int("attackCountry") || city->Int("activityType");
    });
    return cities;
}

Row* RandomRow(Realm& realm, const std::vector<Row*>& rows) { return rows.empty() ? nullptr : realm.RandomOf(rows); }

void CountInEvents(Lord& lord, const std::string& deed, int64_t amount, int64_t cityId) {
    const int64_t points = amount * LogicGlobalDef.List("War_EventScore").Int(deed), running = War().GetCurWarActivityType();
    if (points <= 0) return;
    if (running & TypeDef_Fight) AddScore(lord, "waractivityscore", "score", points);
    if (!(running & TypeDef_Holy) || !lord.One("holycity", {{"cityId", cityId}})) return;
    Row& own = OneOrNew(lord, "holyActivity", {{"warPlayerId", lord.playerId()}});
    own.Set("warPlayerName", lord.Must("player").Text("name"));
    own.Add("score", points);
    TellHolyPlace(lord, own.Int("score"));
}

void CountLostDevotion(Lord& lord, int64_t amount, int64_t city) {
    if (lord.One("lostcity", {{"cityId", city}})) AddScore(lord, "lostdevote", "devote", amount);
}

}  // namespace dev
