#include "devserver/features/monsters.h"

#include "config/warmap.h"
#include "devserver/features/citybattle.h"
#include "devserver/features/mail.h"
#include "devserver/features/warevents.h"
#include "record/warmap.h"
#include "row/battles.h"
#include "row/season.h"
#include "rules/tables/config.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/cityattack.h"

namespace dev {
namespace {

using namespace WAR_ACTIVITY_TYPE;

constexpr int64_t hour = 3600, halfHour = 1800;

// Returns the countries with a player who is online. Other countries aren't attacked, so that they don't lose
// villages while all their players are away or the computer sleeps.
std::set<int64_t> CountriesWithPlayers(RealmView& season) {
    std::set<int64_t> countries;
    if (season.realm().IsCatchingUp()) return countries;
    for (Lord* lord : LordsOf(season))
        if (const auto* joiner = lord->IsOnline() ? lord->FindOne<record::warjoiner>() : nullptr)
            countries.insert(joiner->countryId());
    return countries;
}

// ---- monsters: they are announced some minutes before they attack

int64_t NoticeSeconds() { return LogicGlobalDef.Int("War_ActivityMonsterLastTime"); }

std::vector<int64_t> TimesOfNotice() {
    std::vector<int64_t> seconds;
    const script::Table hours = LogicGlobalDef.List("War_MonsterHours");
    for (int64_t at = hours.Int(1); at <= hours.Int(2); ++at)
        seconds.push_back(at * hour + halfHour - NoticeSeconds());
    return seconds;
}

bool BringsBoss(const RealmView& season, int64_t start) {
    const auto hours = LogicGlobalDef.List("War_MonsterBossHours").Numbers();
    return std::ranges::find(hours, static_cast<double>((start - season.DayOf(start)) / hour)) != hours.end();
}

const DailyTimer notice{TimesOfNotice, [](RealmView& season) {
    const int64_t start = season.Now() + NoticeSeconds();
    for (int64_t country : CountriesWithPlayers(season)) {
        auto villages = QuietVillages(season, {.countryId = country});
        std::erase_if(villages, [start](const record::warcity* city) { return city->safeEndTime() > start; });
        auto* city = RandomRow(season.realm(), villages);
        if (!city) continue;
        city->Set({.activityType = TypeDef_Monster});
        season.Add<record::monstercity>(
            {.cityId = city->cityId(), .endTime = start, .hasBoss = BringsBoss(season, start) ? 1 : 0});
        auto& running = season.FindOrThrow<row::waractivity>();
        running.Set({.activityType = running.activityType() | TypeDef_Monster});
    }
}};

// Starts the attack of monsters that are as strong as the village's own guards.
const RowTimer siege{&record::monstercity::endTime, [](RealmView& season, record::monstercity& siege) {
    const int64_t id = siege.cityId();
    const bool hasBoss = siege.hasBoss() > 0;
    auto& city = season.FindOrThrow<record::warcity>({.cityId = id});
    if (!city.countryId()) return EndMonsterSiege(season, city);
    const config::warcity tmpl = War().GetWarMapTmpl(id);
    const auto state = script::Table::New({{"teamAmt", city.teamAmt()}});
    const int64_t amount =
        LogicGlobalDef.All()
            .Func(hasBoss ? "War_MonsterCityBossAmount" : "War_MonsterCityAmount")(tmpl, state)
            .Int();
    std::vector<int64_t> teams(static_cast<size_t>(amount), War().GetWarCityArmyTmpl(id).Sub(1).teamId());
    if (hasBoss) teams.push_back(tmpl.boss());
    Attack(season, city, 0, teams);
    if (!hasBoss) return;
    row::warbattleteam& boss = *TeamsInLine(season, id, false).back();
    boss.Set({.name = "黑暗王者", .dropkeyId = bossLoot});
}};

// ---- patrols: large cities attack nearby villages that their country has lost or that another one holds

std::vector<int64_t> TimesOfPatrols() {
    std::vector<int64_t> seconds;
    for (int64_t at = 0; at < 24 * hour; at += halfHour) seconds.push_back(at);
    return seconds;
}

std::set<int64_t> CitiesNear(int64_t city) {
    constexpr int roads = 2;
    std::set<int64_t> cities{city};
    for (int road = 0; road < roads; ++road)
        for (int64_t from : std::set(cities))
            if (const WarMapConfig::City* place = War().GetCityConfig(from))
                cities.insert(place->neibour.begin(), place->neibour.end());
    return cities;
}

// True if the country attacks this village. An unowned village is only attacked by the
// country that held it at first.
bool IsTarget(const record::warcity& city, int64_t country) {
    const int64_t holder = city.countryId();
    const bool isWanted =
        holder ? holder != country : War().GetWarMapTmpl(city.cityId()).country() == country;
    return isWanted && WhyNotAttack(city, country).empty();
}

void SendPatrols(RealmView& season) {
    std::vector<record::warcity*> villages;
    for (int64_t country : CountriesWithPlayers(season))
        for (auto* village : QuietVillages(season))
            if (const int64_t holder = village->countryId();
                holder == country || (!holder && War().GetWarMapTmpl(village->cityId()).country() == country))
                villages.push_back(village);
    for (const auto* from : season.All<record::warcity>()) {
        const int64_t country = from->countryId(), post = from->cityId();
        if (villages.empty() || !country || !War().IsWarBigCity(post) || from->status()) continue;
        const std::set<int64_t> near = CitiesNear(post);
        std::vector<record::warcity*> targets = villages;
        std::erase_if(targets, [&](const record::warcity* city) {
            return !near.contains(city->cityId()) || city->status() || !IsTarget(*city, country);
        });
        if (auto* city = RandomRow(season.realm(), targets))
            Attack(season, *city, country, {War().GetWarCityArmyTmpl(post).Sub(1).teamId()});
    }
}

const DailyTimer patrol{TimesOfPatrols, SendPatrols};

}  // namespace

void EndMonsterSiege(RealmView& season, record::warcity& city) {
    auto* siege = season.FindOne<record::monstercity>({.cityId = city.cityId()});
    if (!siege || siege->endTime() > season.Now()) return;
    city.Set({.activityType = 0});
    season.Delete(*siege);
    if (season.FindOne<record::monstercity>()) return;
    auto& running = season.FindOrThrow<row::waractivity>();
    running.Set({.activityType = running.activityType() & ~TypeDef_Monster});
}

void RewardWarTeam(Lord& winner) {
    const script::Table loot = Config<config::warloot>().Sub(bossLoot).shared();
    for (const auto* mate : winner.All<record::warcamunionplayer>())
        if (mate->warPlayerId() != winner.playerId())
            Send(winner.realm().FindOrThrow(mate->warPlayerId()),
                 {.name = "黑暗王者",
                  .text = "您的战队队友击败了黑暗王者，这是您的奖励。",
                  .gifts = ReadDrops(loot)});
}

}  // namespace dev
