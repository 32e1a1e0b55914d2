// The country war's season: its countries, cities and the player's armies, made when the player logs in for
// the first time.
#include "devserver/features/warlessons.h"
#include "devserver/features/warseason.h"
#include "native/msgtag.h"
#include "rules/tables/config.h"
#include "rules/war/warmapconfig.h"

namespace dev {
namespace {

constexpr int64_t day = 86400, campaign = 1, startingTitle = 2;

int64_t HolderOf(int64_t city) {
    constexpr int64_t middle = 900;
    return city < 100 ? city : city % 100 <= 11 && city != middle ? city / 100 : 0;
}  // the rest is the enemy's

void MakeSeason(Lord& lord) {
    World& world = lord;
    const script::Table season = Config("war/warcampaign").Sub(campaign);
    const int64_t age =
        world.Must("player").Int("warGuide") ? 3 * day : day;  // lessons belong to its first days
    const auto map = WarMapConfig::Read(season.Int("mapId"), Config("war/warpathbreak"));
    world.Add("wartime", {{"warCamId", campaign},
                          {"warTmplId", campaign},
                          {"season", 1},
                          {"startTime", lord.Now() - age},
                          {"endTime", lord.Now() + 25 * day},
                          {"seasonTime", lord.Now() - age},
                          {"warStatus", 1},
                          {"oreLevel", 5},
                          {"warTargetEndTime", lord.Now() + 10 * day}});
    for (int64_t country = 1; country <= season.Int("countryAmt"); ++country)
        world.Add("warcountry", {{"countryId", country},
                                 {"homeCity", country},
                                 {"level", 2},
                                 {"force", 200 + 10 * country},
                                 {"treasureCityId", country * 100 + 2},
                                 {"inspireCount", 3}});
    const script::Table rows = Config("war/warmap");
    for (const auto& [id, city] : map->cities)
        if (city.isWarCity)
            world.Add("warcity", {{"cityId", id},
                                  {"countryId", HolderOf(id)},
                                  {"durable", rows.Sub(id).Int("durable")},
                                  {"npcDefAmt", 10}});
}

// Accounts whose name begins with "new" have yet to choose a country and to take the war's lessons.
const OnLogin season{[](Lord& lord) {
    if (lord.One("wartime")) return;
    MakeSeason(lord);
    Row& player = lord.Must("player");
    if (player.Int("warGuide") == 0) return;
    JoinWar(lord, 1);
}};

const On enter{MSG_TAG::War_Enter, [](Lord& lord, const TqrNetMsg& request) {
                   if (Row* watcher = lord.One("warplayer")) watcher->Set("watching", 1);
                   lord.Reply(request, "");
               }};
const On leave{MSG_TAG::War_Leave, [](Lord& lord, const TqrNetMsg& request) {
                   if (Row* watcher = lord.One("warplayer")) watcher->Set("watching", 0);
                   lord.Reply(request, "");
               }};
const On visitCountry{MSG_TAG::War_VisitCountryOnce,
                      [](Lord& lord, const TqrNetMsg& request) { lord.Reply(request, ""); }};

}  // namespace

void JoinWar(Lord& lord, int64_t country) {
    World& world = lord;
    Row& info = world.Must("dsplayerinfo", {{"infoPlayerId", lord.playerId()}});
    info.Set("countryId", country);
    info.Set("warCampaignId", campaign);
    info.Set("warLevel", 1);
    world.Add("warplayer", {{"watching", 0}});
    world.Add("warjoiner", {{"warPlayerId", lord.playerId()},
                            {"name", world.Must("player").Text("name")},
                            {"countryId", country},
                            {"cityId", country},
                            {"devote", 260},
                            {"totalDevote", 900},
                            {"workId", startingTitle},
                            {"firstEnter", 1}});
    for (Row* team : world.All("team")) {
        Row* hero = world.Find("hero", team->Int("heroId"));
        world.Add("wararmy", {{"teamId", team->id()},
                              {"armyPlayerId", lord.playerId()},
                              {"heroTmplId", hero ? hero->Int("tmplId") : 0},
                              {"cityId", country}});
    }
    if (world.Must("player").Int("warGuide") == 0) BeginLessons(lord, country);
}

}  // namespace dev
