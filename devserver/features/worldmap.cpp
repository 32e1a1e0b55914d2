// The player on the world map: where he stands, what he takes there.
#include "devserver/economy.h"
#include "devserver/features/combat.h"
#include "devserver/features/lairs.h"
#include "native/msgtag.h"
#include "rules/army/combatteammgr.h"
#include "rules/city/citymgr.h"
#include "rules/economy/currencytypes.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/world/bootcamp.h"
#include "rules/world/brushmgr.h"
#include "rules/world/buildingmanager.h"
#include "rules/world/mapmanager.h"
#include "rules/world/respoint.h"
#include "rules/world/treasurebits.h"

namespace dev {
namespace {

const On walk{MSG_TAG::Map_PosMove, [](Lord& lord, const TqrNetMsg& request) {
                  Row& map = lord.Must("map");
                  map.Set("posX", request.ReadLLong());
                  map.Set("posY", request.ReadLLong());
              }};

Row& Record(World& world, const char* tag, const char* key, int64_t id) {
    Row* row = world.One(tag, {{key, id}});
    return row ? *row : world.Add(tag, {{key, id}});
}

CostList Toll(const script::Table& building) {
    const script::Table outpost = Buildings().GetOutpostTmpl(building.Int("param"));
    return outpost ? ReadCosts(outpost.Sub("cost")) : CostList();
}

// An outpost opens its way, if that costs nothing; what yields something begins to. Hermits and camps send somebody: what is yet to
// be given.
DropList Take(Lord& lord, const script::Table& building) {
    const int64_t id = building.Int("id");
    const std::string type = building.Text("buildingtype");
    const bool opens = type == "secretdoor" || (type == "outpost" && Toll(building).empty());
    const bool sends = type == "plot" || type == "bootcamp";
    Record(lord, "building", "tmplId", id).Set("status", opens ? 3 : 1);
    if (type == "respoint")
        Record(lord, "respoint", "buildId", id).Set("freshTime", lord.Now());
    if (type == "bootcamp") {
        Row& camp = Record(lord, "bootcamp", "buildId", id);
        camp.Set("amount", BootCamps().GetBootCampTmpl(building.Int("param")).Int("amount"));
        camp.Set("freshTime", lord.Now());
    }
    return sends ? ReadDrops(building.Sub("dropList")) : DropList();
}

DropList operator+(DropList drops, const DropList& more) {
    drops.insert(drops.end(), more.begin(), more.end());
    return drops;
}

const On occupy{MSG_TAG::Building_Occupy, [](Lord& lord, const TqrNetMsg& request) {
                    const script::Table building = Buildings().GetBuildingTmpl(request.ReadLLong());
                    Need(bool(building), "没有这个建筑");
                    Need(!Buildings().IsBuildingOccupied(building.Int("id")), "已占领");
                    // A field that the player gave up has no guards any more.
                    const bool wasHeld = lord.One("respoint", {{"buildId", building.Int("id")}}) != nullptr;
                    const int64_t guards = wasHeld ? 0 : building.Int("monsterId");
                    if (!guards) Give(lord, Take(lord, building));
                    lord.Reply(request, "");
                    if (!guards) return;
                    Fight fight = AgainstGuards(building, guards);
                    fight.won = [building, guards](Lord& winner) {
                        return ReadDrops(CombatTeams().GetMonsterTemplate(guards).Sub("dropList")) + Take(winner, building);
                    };
                    StartFight(lord, fight);
                }};

const On clearWay{MSG_TAG::Building_OutpostOpen, [](Lord& lord, const TqrNetMsg& request) {
                      const int64_t id = request.ReadLLong();
                      Row* outpost = lord.One("building", {{"tmplId", id}});
                      Need(outpost && outpost->Int("status") == BUILDING_STATUS::OCCUPIED, "没有占领这个建筑");
                      Pay(lord, Toll(Buildings().GetBuildingTmpl(id)));
                      outpost->Set("status", 3);
                      lord.Reply(request, "");
                  }};

// A stage of a tower; the next one opens when it falls.
const On climb{MSG_TAG::Building_BrushCombat, [](Lord& lord, const TqrNetMsg& request) {
                   const int64_t id = request.ReadLLong(), stage = request.ReadLLong();
                   const script::Table stages =
                       GetManager<BrushMgr>().GetBrushTmpl(Buildings().GetBuildingTmpl(id).Int("param"));
                   Need(stages && stages.Has(stage), "没有这个关卡");
                   Row& tower = Record(lord, "brush", "buildId", id);
                   Need(stage <= tower.Int("passLv") + 1, "请先通过上一关");
                   lord.Reply(request, "");
                   Fight fight = AgainstGuards(Buildings().GetBuildingTmpl(id), stages.Sub(stage).Int("monsterId"));
                   fight.won = [id, stage, drops = ReadDrops(stages.Sub(stage).Sub("dropList"))](Lord& winner) {
                       Row& passed = Record(winner, "brush", "buildId", id);
                       if (passed.Int("passLv") >= stage) return DropList();  // a stage pays once
                       passed.Set("passLv", stage);
                       return drops;
                   };
                   StartFight(lord, fight);
               }};

const On learn{MSG_TAG::Building_AttrSchoolCombat, [](Lord& lord, const TqrNetMsg& request) {
                   const script::Table building = Buildings().GetBuildingTmpl(request.ReadLLong());
                   Need(building.Text("buildingtype") == "attrschool", "没有这个建筑");
                   Record(lord, "attrschool", "tmplId", building.Int("param"));
                   lord.Reply(request, "");
               }};

// Without an amount it only asks for the soldiers that are due.
const On recruit{MSG_TAG::Building_BootCampBuy, [](Lord& lord, const TqrNetMsg& request) {
                     World& world = lord;
                     const int64_t id = request.ReadLLong(), amount = request.ReadLLong();
                     const script::Table camp =
                         BootCamps().GetBootCampTmpl(Buildings().GetBuildingTmpl(id).Int("param"));
                     Row& offer = world.Must("bootcamp", {{"buildId", id}});
                     if (lord.Now() - offer.Int("freshTime") >= camp.Int("time")) {
                         offer.Set("amount", camp.Int("amount"));
                         offer.Set("freshTime", lord.Now());
                     }
                     if (amount != 0) {
                         Need(amount > 0 && amount <= offer.Int("amount"), "士兵已经招募完了");
                         Pay(lord, ReadCosts(camp.Sub("price").Sub(camp.Int("level"))), amount);
                         offer.Add("amount", -amount);
                         const int64_t kind = camp.Int("soldierTmplId");
                         const Row* own = world.One("soldier", {{"tmplId", kind}});
                         AddReserve(world, kind, own ? own->Int("level") : 1, amount);
                     }
                     lord.Reply(request, "");
                 }};

// Times are counted by the day.
void GiveUp(Lord& lord, int64_t field) {
    Row* building = lord.One("building", {{"tmplId", field}});
    Need(building && building->Int("status") & BUILDING_STATUS::OCCUPIED, "没有占领这个资源点");
    Row* times = lord.One("unoccupytimes");
    if (!times) times = &lord.Add("unoccupytimes", {{"amount", 0}, {"refreshTime", 0}});
    if (!lord.IsToday(times->Int("refreshTime"))) times->Set("amount", 0);
    Need(times->Int("amount") < LogicGlobalDef.Int("Resource_Get_Times"), "今日放弃次数用完了");
    times->Add("amount", 1);
    times->Set("refreshTime", lord.Now());
    building->Set("status", building->Int("status") & ~BUILDING_STATUS::OCCUPIED);
}

const On giveUp{MSG_TAG::Building_GiveUpOccupy, [](Lord& lord, const TqrNetMsg& request) {
                    GiveUp(lord, request.ReadLLong());
                    lord.Reply(request, "");
                }};

const On exchange{MSG_TAG::Building_ReplaceOccupy, [](Lord& lord, const TqrNetMsg& request) {
                      const script::Table wanted = Buildings().GetBuildingTmpl(request.ReadLLong());
                      Need(wanted && wanted.Text("buildingtype") == "respoint", "没有这个建筑");
                      GiveUp(lord, request.ReadLLong());
                      Take(lord, wanted);
                      lord.Reply(request, "");
                  }};

const On transfer{MSG_TAG::Building_Transfer, [](Lord& lord, const TqrNetMsg& request) {
                      constexpr int64_t held = 1, mapUnit = 1000000;
                      const int64_t circle = request.ReadLLong();
                      const Row* taken = lord.One("building", {{"tmplId", circle}});
                      Need(taken && taken->Int("status") & held, "尚未激活这个传送点");
                      const auto map = Maps().GetMapConfig(circle / mapUnit);
                      const BuildEntry* entry = map->Building(circle);
                      Need(entry != nullptr, "没有这个建筑");
                      Row& place = lord.Must("map");
                      place.Set("mapId", circle / mapUnit);
                      place.Set("posX", static_cast<int64_t>(entry->position.x + entry->moveTarget.x));
                      place.Set("posY", static_cast<int64_t>(entry->position.y + entry->moveTarget.y));
                      lord.Reply(request, "");
                  }};

// It rises again, each time of a day a little later, and may be swept from now on.
DropList BeatLair(Lord& lord, const script::Table& lair) {
    const Row* met = lord.One("mapMonster", {{"tmplId", lair.Int("id")}});
    const DropList drops = ReadDrops(lair.Sub(!met && lair.Has("firstDropList") ? "firstDropList" : "dropList"));
    Row& row = Record(lord, "mapMonster", "tmplId", lair.Int("id"));
    const int64_t wins = lord.IsToday(row.Int("deadTime")) ? row.Int("deadCount") + 1 : 1;
    row.Set("deadCount", wins);
    row.Set("deadTime", lord.Now() + std::min(LogicGlobalDef.Int("MapMonster_DeadTimeMax"),
                                              lair.Int("param") + (wins - 1) * LogicGlobalDef.Int("MapMonster_DeadTimeGrow")));
    row.Set("isCanSaoDang", 1);
    CountLairWins(lord, lair, 1);
    return drops;
}

const On monster{MSG_TAG::Map_Monster, [](Lord& lord, const TqrNetMsg& request) {
                     const script::Table lair = Lair(lord, request.ReadLLong(), 1);
                     lord.Reply(request, "");
                     Fight fight = AgainstGuards(lair, lair.Int("monsterId"));
                     const bool bestOfThree = fight.teams.size() == 3;
                     fight.source = static_cast<int>(LogicGlobalDef.Int("CombatSource_MapMonster")) + (bestOfThree ? 256 : 0);
                     fight.won = [lair](Lord& winner) { return BeatLair(winner, lair); };
                     StartFight(lord, fight);
                 }};

// What the player's buildings and fields make in the time that a gathering pays.
double Production(World& world, int64_t currency) {
    const double time = LogicGlobalDef.Number("BuildingCurrencyGatherTime");
    double sum = 0;
    for (const script::Entry& entry : City().GetBuildingTmpls().Entries()) {
        const script::Table building = entry.value.AsTable();
        if (!CityMgr::IsProducer(building) || building.Int("param") != currency) continue;
        const script::Table levels = City().GetOreTmpl(building.Int("tmplId"));
        const script::Table row = levels ? levels.Sub(BuildingLevel(world, entry.key.Int())) : nullptr;
        if (row) sum += std::floor(row.Number("buildAmt") * time / row.Number("buildTime"));
    }
    for (const Row* field : world.All("respoint")) {
        const Row* held = world.One("building", {{"tmplId", field->Int("buildId")}});
        if (!held || !(held->Int("status") & BUILDING_STATUS::OCCUPIED)) continue;
        const script::Table point =
            ResPoints().GetResPointTmpl(Buildings().GetBuildingTmpl(field->Int("buildId")).Int("param"));
        if (point.Int("yieldType") == currency)
            sum += std::floor(point.Number("yield") * time / point.Number("yieldPeriod"));
    }
    return sum;
}

const On gather{MSG_TAG::Building_CurrencyGather, [](Lord& lord, const TqrNetMsg& request) {
                    const int64_t currency = request.ReadLLong();
                    Row& player = lord.Must("player");
                    Need(currency >= CURRENCY_TYPE::Coin && currency <= CURRENCY_TYPE::Iron, "没有这种资源");
                    Need(player.Int("gatherCdTime") <= lord.Now(), "采集冷却中");
                    Pay(lord, {{DROP_TYPE::Currency, CURRENCY_TYPE::Token,
                                   LogicGlobalDef.Number("BuildingCurrencyGatherToken")}});
                    Give(lord, {{DROP_TYPE::Currency, currency, Production(lord, currency)}});
                    player.Set("gatherCdTime",
                               lord.Now() + LogicGlobalDef.Int("BuildingCurrencyGatherCd"));
                    lord.Reply(request, "");
                }};

const On endRest{MSG_TAG::Building_CurrencyGatherAccel, [](Lord& lord, const TqrNetMsg& request) {
                     Row& player = lord.Must("player");
                     PayGold(lord,
                             (std::max<int64_t>(0, player.Int("gatherCdTime") - lord.Now()) + 59) / 60);
                     player.Set("gatherCdTime", lord.Now());
                     lord.Reply(request, "");
                 }};

const On treasure{MSG_TAG::Map_CollectTreasureBox, [](Lord& lord, const TqrNetMsg& request) {
                      const int64_t id = request.ReadLLong();
                      const TreasureBoxId box(id);
                      Row& map = lord.Must("mapOpen", {{"mapId", box.MapId()}});
                      Need(!(map.Int(box.Field()) & box.Mask()), "宝箱已经打开");
                      map.Set(box.Field(), map.Int(box.Field()) | box.Mask());
                      const script::Table row = Config("worldmap/maptreasureconst", id);
                      DropList drops;
                      for (int i = 1; row.Int("droptype" + std::to_string(i)) > 0; ++i) {
                          const std::string number = std::to_string(i);
                          drops.emplace_back(row.Int("droptype" + number), row.Int("dropparam" + number),
                                             row.Number("dropamount" + number));
                      }
                      Give(lord, drops);
                  }};

// A chest of the map's exploration: one for each place, -1 the last.
const On takeDiscovery{
    MSG_TAG::Map_TakeDiscoveryBonus, [](Lord& lord, const TqrNetMsg& request) {
        const int64_t map = request.ReadLLong(), chest = request.ReadLLong();
        Row& opened = lord.Must("mapOpen", {{"mapId", map}});
        const int64_t taken = opened.Int("bonus");
        const script::Table places = Config("worldmap/explore", map);
        const bool isLast = chest == -1, all = taken == (int64_t{1} << places.Length()) - 1;
        Need(taken != -1 && (isLast ? all : chest > 0 && !(taken >> (chest - 1) & 1)), "已经领取");
        const script::Table reward =
            isLast ? Config("worldmap/explorereward", map) : places.Sub(chest);
        Give(lord, ReadDrops(reward.Sub("dropList")));
        opened.Set("bonus", isLast ? -1 : taken | int64_t{1} << (chest - 1));
        lord.Reply(request, "");
    }};

}  // namespace
}  // namespace dev
