// What players do to the cities of the war map: march there, teleport, settle, leave shadows, challenge
// castellans.
#include <deque>

#include "devserver/features/warlessons.h"
#include "devserver/features/warseason.h"
#include "native/msgtag.h"
#include "rules/tables/config.h"
#include "rules/war/warmapconfig.h"

namespace dev {
namespace {

constexpr int64_t roadSeconds = 15, barrierSeconds = 20;
constexpr int64_t silver = 13;

Row& City(World& world, int64_t id) { return world.Must("warcity", {{"cityId", id}}); }
int64_t HomeOf(World& world, int64_t country) {
    return world.Must("warcountry", {{"countryId", country}}).Int("homeCity");
}

// `tag`: "wararmy", in the lessons "warguidearmy".
Row& Army(Lord& lord, int64_t team, const char* tag = "wararmy") {
    World& world = lord;
    if (Row* army = world.One(tag, {{"armyPlayerId", lord.playerId()}, {"teamId", team}})) return *army;
    Row& hero = world.Must("hero", {{"dataId", world.Must("team", {{"dataId", team}}).Int("heroId")}});
    const int64_t home = HomeOf(world, Joiner(lord).Int("countryId"));
    return world.Add(tag, {{"armyPlayerId", lord.playerId()},
                           {"teamId", team},
                           {"heroTmplId", hero.Int("tmplId")},
                           {"cityId", std::string_view(tag) == lessonArmy ? LessonAt(world, home) : home}});
}

const WarMapConfig& MapOf(World& world) {
    static std::map<int64_t, std::shared_ptr<WarMapConfig>> maps;
    const int64_t id = Campaign(world).Int("mapId");
    if (!maps[id]) maps[id] = WarMapConfig::Read(id, Config("war/warpathbreak"));
    return *maps[id];
}

bool IsBarred(World& world, int64_t from, int64_t to) {
    const int64_t road = RoadKey(RealCity(world, from), RealCity(world, to));
    return MapOf(world).barriers.contains(road) &&
           !world.One("warpathbreak", {{"pathKey", road}, {"newOpen", 0}});
}

// The shortest way through cities of the own country.
std::deque<int64_t> Way(World& world, int64_t from, int64_t to, int64_t country) {
    std::map<int64_t, int64_t> cameFrom{{from, 0}};
    for (std::deque<int64_t> next{from}; !next.empty() && !cameFrom.contains(to); next.pop_front()) {
        const int64_t real = RealCity(world, next.front());
        const WarMapConfig::City* city = MapOf(world).Find(real);
        if (!city) continue;
        for (int64_t neighbour : city->neibour) {
            if (real != next.front()) neighbour = LessonAt(world, neighbour);
            Row* state = world.One("warcity", {{"cityId", neighbour}});
            if (IsBarred(world, next.front(), neighbour)) continue;
            if (neighbour != to && (!state || state->Int("countryId") != country)) continue;
            if (cameFrom.emplace(neighbour, next.front()).second) next.push_back(neighbour);
        }
    }
    Need(cameFrom.contains(to), "无法抵达该城");
    std::deque<int64_t> way;
    for (int64_t city = to; city != from; city = cameFrom[city]) way.push_front(city);
    return way;
}

void CountTeams(World& world) {
    for (Row* city : world.All("warcity")) {
        int64_t teams = 0;
        for (Row* army : world.All("wararmy", {{"cityId", city->Int("cityId")}}))
            teams += army->Int("pathKey") == 0;
        if (city->Int("teamAmt") != teams) city->Set("teamAmt", teams);
    }
}

void Arrive(Lord& lord, Row& army, int64_t city) {
    army.Set("cityId", city);
    army.Set("pathKey", 0);
    army.Set("moveEndTime", 0);
    army.Set("movePath", "");
    Row& state = City(lord, city);
    const int64_t country = Joiner(lord).Int("countryId");
    if (state.Int("countryId") != country)
        state.Set("attackCountry", state.Int("attackCountry") | int64_t{1} << (country - 1));
    CountTeams(lord);
}

void March(Lord& lord, const std::string& tag, int64_t armyId, std::deque<int64_t> way) {
    Row* army = lord.Find(tag, armyId);
    if (!army || way.empty()) return;
    const int64_t next = way.front();
    way.pop_front();
    std::string further;
    for (int64_t city : way) further += (further.empty() ? "" : ",") + std::to_string(city);
    const int64_t end = lord.Now() + roadSeconds;
    army->Set("pathKey", BuildPathKey(army->Int("cityId"), next));
    army->Set("moveEndTime", end);
    army->Set("movePath", further);
    CountTeams(lord);
    lord.After(roadSeconds, [&lord, tag, armyId, next, way, end] {
        Row* walking = lord.Find(tag, armyId);
        if (!walking || walking->Int("moveEndTime") != end) return;  // sent elsewhere meanwhile
        if (way.empty())
            Arrive(lord, *walking, next);
        else
            walking->Set("cityId", next), March(lord, tag, armyId, way);
        lord.Sync();
    });
}

void Move(Lord& lord, const TqrNetMsg& request, const char* tag) {
    request.ReadLLong();
    const int64_t country = request.ReadLLong();
    for (int count = request.ReadCount(); count > 0; --count) {
        Row& army = Army(lord, request.ReadLLong(), tag);
        const int64_t target = request.ReadLLong();
        Need(army.Int("status") >= 0, "队伍战斗中");
        if (army.Int("pathKey")) army.Set("cityId", GetPathCity(army.Int("pathKey")).second);
        March(lord, tag, army.id(), Way(lord, army.Int("cityId"), target, country));
    }
    lord.Reply(request, "");
}
const On move{MSG_TAG::War_MoveArmy,
              [](Lord& lord, const TqrNetMsg& request) { Move(lord, request, "wararmy"); }};
const On moveLesson{MSG_TAG::War_Guide_MoveArmy,
                    [](Lord& lord, const TqrNetMsg& request) { Move(lord, request, lessonArmy); }};

void Teleport(Lord& lord, const TqrNetMsg& request, const char* tag) {
    request.ReadLLong();
    const int64_t city = request.ReadLLong();
    const int count = request.ReadCount();
    Row& country = lord.Must("warcountry", {{"countryId", Joiner(lord).Int("countryId")}});
    const bool isAssembly =
        country.Int("assembleCityId") == city && country.Int("assembleEndTime") > lord.Now();
    const bool isAttacked = City(lord, city).Int("attackCountry") != 0;
    if (!isAssembly)
        Pay(lord, {{DROP_TYPE::Currency, isAttacked ? 1 : silver, isAttacked ? 10.0 : 50.0}}, count);
    for (int i = 0; i < count; ++i) Arrive(lord, Army(lord, request.ReadLLong(), tag), city);
    lord.Reply(request, "");
}
const On teleport{MSG_TAG::War_TransArmy,
                  [](Lord& lord, const TqrNetMsg& request) { Teleport(lord, request, "wararmy"); }};
const On teleportLesson{MSG_TAG::War_Guide_TransArmy, [](Lord& lord, const TqrNetMsg& request) {
                            Teleport(lord, request, lessonArmy);
                        }};

const On fiefs{
    MSG_TAG::War_ReqPublicBuild, [](Lord& lord, const TqrNetMsg& request) {
        const auto taken = lord.All("warplyPowerCity", {{"cityId", request.ReadLLong()}});
        lord.Reply(request, "", static_cast<int64_t>(taken.size()));
    }};
const On visit{MSG_TAG::War_VisitCity, [](Lord&, const TqrNetMsg&) {}};  // its castellan is known already

const On settle{MSG_TAG::War_MoveCity, [](Lord& lord, const TqrNetMsg& request) {
                    Row& joiner = Joiner(lord);
                    Need(joiner.Int("moveCdTime") <= lord.Now(), "转移冷却中");
                    joiner.Set("cityId", request.ReadLLong());
                    joiner.Set("moveCdTime", lord.Now() + 3600);
                }};

const On cast{
    MSG_TAG::War_CityShadowCreate, [](Lord& lord, const TqrNetMsg& request) {
        World& world = lord;
        request.ReadLLong();
        const int64_t city = request.ReadLLong(), pos = request.ReadLLong(), teamId = request.ReadLLong();
        Row& hero = world.Must("hero", {{"dataId", world.Must("team", {{"dataId", teamId}}).Int("heroId")}});
        Row& army = world.Add("dsArmy", {{"armyPlayerId", lord.playerId()}});
        Row& team = world.Add("dsArmyteam", {{"armyId", army.id()},
                                             {"pos", pos},
                                             {"heroTmplId", hero.Int("tmplId")},
                                             {"heroLevel", hero.Int("level")},
                                             {"heroStar", hero.Int("star")}});
        for (Row* stack : world.All("teamsoldier", {{"teamId", teamId}}))
            world.Add("dsArmyteamsoldier", {{"teamId", team.id()},
                                            {"pos", stack->Int("pos")},
                                            {"tmplId", stack->Int("tmplId")},
                                            {"level", stack->Int("level")},
                                            {"amount", stack->Int("amount")}});
        world.Add("warcityshadow",
                  {{"warPlayerId", lord.playerId()}, {"cityId", city}, {"dsArmyId", army.id()}});
        lord.Reply(request, "");
    }};

const On dispel{
    MSG_TAG::War_CityShadowDestroy, [](Lord& lord, const TqrNetMsg& request) {
        World& world = lord;
        const int64_t city = request.ReadLLong(), pos = request.ReadLLong();
        for (Row* shadow : world.All("warcityshadow", {{"cityId", city}}))
            if (Row* team = world.One("dsArmyteam", {{"armyId", shadow->Int("dsArmyId")}, {"pos", pos}})) {
                world.Delete(*team);
                world.Delete(*shadow);
                return lord.Reply(request, "");
            }
        Need(false, "幻影不存在");
    }};

// The challenger always wins, after a while.
const On challenge{MSG_TAG::War_CastellanFight, [](Lord& lord, const TqrNetMsg& request) {
                       request.ReadLLong();
                       const int64_t city = request.ReadLLong();
                       lord.After(2, [&lord, city] {
                           World& world = lord;
                           Row& seat = OneOrNew(world, "warcastellan", {{"cityId", city}});
                           seat.Set("armyPlayerId", lord.playerId());
                           seat.Set("name", world.Must("player").Text("name"));
                           seat.Set("endTime", lord.Now() + 36000);
                           Joiner(lord).Set("castellanCityId", city);
                           lord.Sync();
                           lord.Send(TqrNetMsg(MSG_TAG::War_CastellanFight).Write(""));
                       });
                   }};
const On confirm{MSG_TAG::War_CastellanFightConfirm, [](Lord& lord, const TqrNetMsg& request) {
                     request.ReadLLong();
                     Need(request.ReadLLong() == 0, "战斗录像不存在");  // it keeps no recording
                     lord.Reply(request, "");
                 }};

const On breakThrough{MSG_TAG::War_PathBreakClear, [](Lord& lord, const TqrNetMsg& request) {
                          request.ReadLLong();
                          const int64_t team = request.ReadLLong(), road = request.ReadLLong(),
                                        end = lord.Now() + barrierSeconds;
                          Row& attack = lord.Add(
                              "warpathbreakarmy",
                              {{"teamId", team}, {"pathKey", road}, {"moveEndTime", end}});
                          lord.Reply(request, "");
                          lord.After(barrierSeconds, [&lord, id = attack.id(), road] {
                              World& world = lord;
                              world.Add("warpathbreak", {{"pathKey", road}, {"newOpen", 1}});
                              world.Delete(*world.Find("warpathbreakarmy", id));
                              lord.Sync();
                          });
                      }};

const On declare{
    MSG_TAG::War_DeclareWar, [](Lord& lord, const TqrNetMsg& request) {
        World& world = lord;
        Row& guild = world.Must(
            "guild",
            {{"dataId", world.Must("guildmember", {{"memPlayerId", lord.playerId()}}).Int("guildId")}});
        world.Add("wardeclare", {{"cityId", request.ReadLLong()}, {"guildId", guild.id()}});
        guild.Set("warDeclareAmt",
                  (lord.IsToday(guild.Int("refreshTime")) ? guild.Int("warDeclareAmt") : 0) + 1);
        guild.Set("refreshTime", lord.Now());
        lord.Reply(request, "");
    }};

const On immigrate{MSG_TAG::War_ImmigrantCity, [](Lord& lord, const TqrNetMsg& request) {
                       World& world = lord;
                       const int64_t player = request.ReadLLong(), city = request.ReadLLong();
                       for (Row* former : world.All("dsplayercity", {{"memPlayerId", player}}))
                           world.Delete(*former);
                       if (city) world.Add("dsplayercity", {{"memPlayerId", player}, {"cityId", city}});
                       lord.Reply(request, "");
                   }};

const On retreat{
    MSG_TAG::War_RetreatCity, [](Lord& lord, const TqrNetMsg& request) {
        World& world = lord;
        const int64_t guild = world.Must("guildmember", {{"memPlayerId", lord.playerId()}}).Int("guildId");
        std::set<int64_t> cities;
        for (int count = request.ReadCount(); count > 0; --count) cities.insert(request.ReadLLong());
        for (Row* city : world.All("warmap", {{"guildId", guild}}))
            city->Set("retreat", cities.contains(city->Int("cityId")));
        lord.Reply(request, "");
    }};

}  // namespace
}  // namespace dev
