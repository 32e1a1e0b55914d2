// Raids: spying out a castle, sending teams there, and protecting one's own.
#include "devserver/economy.h"
#include "native/msgtag.h"
#include "rules/city/citymgr.h"
#include "rules/economy/currencytypes.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"

namespace dev {
namespace {

constexpr int places = 3;

Row& OwnRaid(Lord& lord) {
    const Fields own{{"raidPlayerId", lord.playerId()}};
    Row* raid = lord.One("raid", own);
    return raid ? *raid : lord.Add("raid", own);
}

// What a spy tells: a small garrison, and storehouses that grow with the lord.
void FillReport(World& world, Row& target) {
    const int64_t level = target.Int("targetPlayerLevel");
    int64_t thousands = 3 * level;
    for (const char* currency : {"invcoin", "invwood", "invstone", "inviron", "invcrystal"}) {
        target.Set(currency, 1000 * thousands);
        thousands = thousands * 2 / 3;
    }
    target.Set("invWallLv", 1 + level / 5);
    target.Set("invTurretLv", 1 + level / 8);
    if (target.Int("invDsArmyId")) return;
    const int64_t army = world.Add("dsArmy", {}).id(), team = world
                                                                  .Add("dsArmyteam", {{"armyId", army},
                                                                                      {"pos", 1},
                                                                                      {"heroTmplId", 311},
                                                                                      {"heroLevel", level},
                                                                                      {"heroStar", 2}})
                                                                  .id();
    for (int64_t place = 1; place <= 3; ++place)
        world.Add("dsArmyteamsoldier", {{"teamId", team},
                                        {"pos", place},
                                        {"tmplId", 1100 + place},
                                        {"level", level / 2},
                                        {"star", 1},
                                        {"amount", 10 * level}});
    target.Set("invDsArmyId", army);
}

const On investigate{MSG_TAG::Raid_Investigate, [](Lord& lord, const TqrNetMsg& request) {
                         request.ReadLLong();  // the player
                         Row& target = lord.Must("raidtarget", {{"dataId", request.ReadLLong()}});
                         Need(target.Int("invEndTime") <= lord.Now(), "侦查还在冷却中");
                         Pay(lord, War().GetInvestigateCost(target.Int("targetPlayerLevel")));
                         FillReport(lord, target);
                         target.Set("invValidTime",
                                    lord.Now() + LogicGlobalDef.Int("Raid_InvestigateValidTime"));
                         lord.Reply(request, "");
                     }};

const Due cameHome{"raidarmy", "endTime", [](Lord& lord, Row& raid) {
                       for (Row* sent : lord.All("dsArmyteam", {{"armyId", raid.Int("dsArmyId")}})) {
                           if (Row* team = lord.Find("team", sent->Int("teamId"))) team->Set("status", TEAM_STATUS_IDLE);
                           lord.Delete(*sent);
                       }
                       lord.DeleteAll("dsArmy", {{"dataId", raid.Int("dsArmyId")}});
                       lord.Delete(raid);
                   }};

// The teams travel, and come home when the raid is over.
const On dispatch{
    MSG_TAG::Raid_Dispatch, [](Lord& lord, const TqrNetMsg& request) {
        World& world = lord;
        request.ReadLLong();  // the player
        const Row& target = world.Must("raidtarget", {{"dataId", request.ReadLLong()}});
        std::vector<Row*> teams;
        for (int i = 0; i < places; ++i)
            if (const int64_t id = request.ReadLLong())
                teams.push_back(&world.Must("team", {{"dataId", id}}));
        Need(!teams.empty(), "没有选择任何队伍");
        for (const Row* team : teams) Need(team->Int("status") == TEAM_STATUS_IDLE, "队伍正在忙碌中");
        Pay(lord,
            {{DROP_TYPE::Currency, CURRENCY_TYPE::ActionPt, LogicGlobalDef.Number("Raid_DispatchActPt")}});
        const int64_t army = world.Add("dsArmy", {{"armyPlayerId", lord.playerId()}}).id(),
                      seconds = LogicGlobalDef.Int("Raid_DispatchTime");
        for (Row* team : teams) {
            world.Add("dsArmyteam", {{"armyId", army}, {"teamId", team->id()}});
            team->Set("status", TEAM_STATUS_RAID);
        }
        world.Add("raidarmy", {{"raidPlayerId", lord.playerId()},
                               {"targetPlayerId", target.Int("targetPlayerId")},
                               {"dsArmyId", army},
                               {"endTime", lord.Now() + seconds}});
        lord.Reply(request, "");
    }};

const On protect{MSG_TAG::Raid_SetProtect, [](Lord& lord, const TqrNetMsg& request) {
                     request.ReadLLong();  // the player
                     Row& raid = OwnRaid(lord);
                     if (request.ReadLLong() == 0) {
                         raid.Set("wallProtectTime", 0);
                         return lord.Reply(request, "");
                     }
                     if (!lord.IsToday(raid.Int("refreshTime"))) raid.Set("wallProtectUseCount", 0);
                     const int64_t used = raid.Int("wallProtectUseCount");
                     const script::Table row = City().GetWallProtectTmplAll().Sub(used),
                                         wall = City().GetWallTmpl(
                                             LevelOfFunc(lord, CityMgr::BuildingFunc_Wall));
                     Need(static_cast<bool>(row), "今日次数已用完");
                     if (row.Sub("cost")) Pay(lord, ReadCosts(row.Sub("cost")));
                     raid.Set("wallProtectUseCount", used + 1);
                     raid.Set("refreshTime", lord.Now());
                     raid.Set("wallProtectTime",
                              lord.Now() + row.Int("protectTime", wall ? wall.Int("protectTime") : 0));
                     lord.Reply(request, "");
                 }};

}  // namespace
}  // namespace dev
