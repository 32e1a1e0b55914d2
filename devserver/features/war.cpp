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

void MakeSeason(Session& session) {
    World& world = session.world();
    const script::Table season = Config("war/warcampaign").Sub(campaign);
    const int64_t age =
        world.Must("player").Int("warGuide") ? 3 * day : day;  // lessons belong to its first days
    const auto map = WarMapConfig::Read(season.Int("mapId"), Config("war/warpathbreak"));
    world.Add("wartime", {{"warCamId", campaign},
                          {"warTmplId", campaign},
                          {"season", 1},
                          {"startTime", session.Now() - age},
                          {"endTime", session.Now() + 25 * day},
                          {"seasonTime", session.Now() - age},
                          {"warStatus", 1},
                          {"oreLevel", 5},
                          {"warTargetEndTime", session.Now() + 10 * day}});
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
const OnLogin season{[](Session& session) {
    if (session.world().One("wartime")) return;
    MakeSeason(session);
    Row& player = session.world().Must("player");
    if (player.Int("warGuide") == 0) return;
    JoinWar(session, 1);
}};

const On enter{MSG_TAG::War_Enter, [](Session& session, const TqrNetMsg& request) {
                   if (Row* watcher = session.world().One("warplayer")) watcher->Set("watching", 1);
                   session.Reply(request, "");
               }};
const On leave{MSG_TAG::War_Leave, [](Session& session, const TqrNetMsg& request) {
                   if (Row* watcher = session.world().One("warplayer")) watcher->Set("watching", 0);
                   session.Reply(request, "");
               }};
const On visitCountry{MSG_TAG::War_VisitCountryOnce,
                      [](Session& session, const TqrNetMsg& request) { session.Reply(request, ""); }};

}  // namespace

void JoinWar(Session& session, int64_t country) {
    World& world = session.world();
    Row& info = world.Must("dsplayerinfo", {{"infoPlayerId", session.playerId()}});
    info.Set("countryId", country);
    info.Set("warCampaignId", campaign);
    info.Set("warLevel", 1);
    world.Add("warplayer", {{"watching", 0}});
    world.Add("warjoiner", {{"warPlayerId", session.playerId()},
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
                              {"armyPlayerId", session.playerId()},
                              {"heroTmplId", hero ? hero->Int("tmplId") : 0},
                              {"cityId", country}});
    }
    if (world.Must("player").Int("warGuide") == 0) BeginLessons(session, country);
}

}  // namespace dev
