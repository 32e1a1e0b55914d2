// What players do to the cities of the war map: march there, teleport, settle, leave shadows, challenge
// castellans.
#include "devserver/features/warlessons.h"
#include "devserver/features/warseason.h"
#include "native/msgtag.h"
#include "rules/tables/config.h"
#include "rules/war/warmapconfig.h"

namespace dev {
namespace {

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
