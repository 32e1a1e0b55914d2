// What soldiers and teams do besides being trained and formed: veterans rise, types are reset, the wall is
// defended.
#include "devserver/economy.h"
#include "native/msgtag.h"
#include "rules/army/soldiermanager.h"
#include "rules/economy/itemmanager.h"
#include "rules/tables/logicglobaldef.h"

namespace dev {
namespace {

// Training at the new level costs more than at the old one; that is paid.
void PayRise(Lord& lord, int64_t tmplId, int64_t from, int64_t to, int64_t amount) {
    script::Table prices = Soldiers().GetSoldierTemplate(tmplId).Sub("buildCost");
    CostList costs = ReadCosts(prices.Sub(to));
    for (const Cost& paid : ReadCosts(prices.Sub(from)))
        for (Cost& cost : costs)
            if (cost.type == paid.type && cost.param == paid.param)
                cost.value = std::max(0.0, cost.value - paid.value);
    Pay(lord, costs, amount);
}

const On reserveRises{MSG_TAG::Team_HomeSoldierUpLv, [](Lord& lord, const TqrNetMsg& request) {
                          World& world = lord;
                          Row& stack = world.Must("homesoldier", {{"dataId", request.ReadLLong()}});
                          int64_t amount = request.ReadLLong(), tmplId = stack.Int("tmplId"),
                                  level = stack.Int("level");
                          int64_t to = world.Must("soldier", {{"tmplId", tmplId}}).Int("level");
                          Need(level < to && amount > 0 && amount <= stack.Int("amount"), "兵种数量不足");
                          PayRise(lord, tmplId, level, to, amount);
                          TakeReserve(world, tmplId, level, amount);
                          AddReserve(world, tmplId, to, amount);
                          lord.Reply(request, "");
                      }};

const On troopRises{MSG_TAG::Team_SoldierUpLv, [](Lord& lord, const TqrNetMsg& request) {
                        World& world = lord;
                        int64_t teamId = request.ReadLLong(), tmplId = request.ReadLLong();
                        Row& troop = world.Must("teamsoldier", {{"teamId", teamId}, {"tmplId", tmplId}});
                        int64_t to = world.Must("soldier", {{"tmplId", tmplId}}).Int("level");
                        Need(troop.Int("level") < to, "已达到最高等级");
                        PayRise(lord, tmplId, troop.Int("level"), to, troop.Int("amount"));
                        troop.Set("level", to);
                        lord.Reply(request, "");
                    }};

const On reset{
    MSG_TAG::Soldier_Reset, [](Lord& lord, const TqrNetMsg& request) {
        Row& type = lord.Must("soldier", {{"tmplId", request.ReadLLong()}});
        bool byLevel = request.ReadLLong() == 1;
        script::Table tmpl = Soldiers().GetSoldierTemplate(type.Int("tmplId"));
        const char* field = byLevel ? "level" : "star";
        int64_t first = byLevel ? tmpl.Int("initLv", 1) : tmpl.Int("initStar");
        DropList back;
        for (int64_t step = first; step < type.Int(field); ++step) {
            script::Table row = byLevel ? Soldiers().GetSoldierUpLvTmpl(type.Int("tmplId"), step)
                                        : tmpl.Sub("upgradeStar").Sub(step);
            for (const Cost& cost : row ? ReadCosts(row) : CostList())
                back.emplace_back(
                    cost.type, cost.param,
                    std::ceil(cost.value * LogicGlobalDef.Number("SoldierResetRevertCost") / 1000));
        }
        type.Set(field, first);
        Give(lord, back);
        lord.Reply(request, "");
    }};

const On rest{MSG_TAG::War_TeamTiredClear, [](Lord& lord, const TqrNetMsg& request) {
                  request.ReadLLong();  // the player
                  Row& team = lord.Must("team", {{"dataId", request.ReadLLong()}});
                  int64_t item = LogicGlobalDef.Int("War_TiredReduceItem"), amount = request.ReadLLong();
                  Pay(lord, {{DROP_TYPE::Item, item, 1}}, amount);
                  team.Add("tiredTime", -amount *
                                            GetManager<ItemManager>().GetItemTemplate(item).Int("param") *
                                            LogicGlobalDef.Int("War_TiredReduceTime"));
                  lord.Reply(request, "");
              }};

// The team on a place of the wall leaves it, and another one may take it.
const On defend{MSG_TAG::Raid_SetDefenceTeam, [](Lord& lord, const TqrNetMsg& request) {
                    World& world = lord;
                    int64_t player = request.ReadLLong(), place = request.ReadLLong(),
                            teamId = request.ReadLLong();
                    Row* raid = world.One("raid");
                    if (!raid) raid = &world.Add("raid", {{"raidPlayerId", player}});
                    if (!raid->Int("defenceArmyId"))
                        raid->Set("defenceArmyId", world.Add("dsArmy", {{"armyPlayerId", player}}).id());
                    int64_t army = raid->Int("defenceArmyId");
                    if (Row* former = world.One("dsArmyteam", {{"armyId", army}, {"pos", place}})) {
                        if (Row* team = world.Find("team", former->Int("teamId")))
                            team->Set("status", TEAM_STATUS_IDLE);
                        for (Row* troop : world.All("dsArmyteamsoldier", {{"teamId", former->id()}}))
                            world.Delete(*troop);
                        world.Delete(*former);
                    }
                    if (teamId) {
                        Row& team = world.Must("team", {{"dataId", teamId}});
                        Need(team.Int("status") == TEAM_STATUS_IDLE, "队伍正在忙碌中");
                        Row& hero = world.Must("hero", {{"dataId", team.Int("heroId")}});
                        Row& post = world.Add("dsArmyteam", {{"armyId", army},
                                                             {"pos", place},
                                                             {"teamId", teamId},
                                                             {"heroTmplId", hero.Int("tmplId")},
                                                             {"heroLevel", hero.Int("level")},
                                                             {"heroStar", hero.Int("star")}});
                        for (Row* troop : world.All("teamsoldier", {{"teamId", teamId}}))
                            world.Add("dsArmyteamsoldier", {{"teamId", post.id()},
                                                            {"pos", troop->Int("pos")},
                                                            {"tmplId", troop->Int("tmplId")},
                                                            {"level", troop->Int("level")},
                                                            {"amount", troop->Int("amount")}});
                        team.Set("status", TEAM_STATUS_RAID);
                    }
                    lord.Reply(request, "");
                }};

}  // namespace
}  // namespace dev
