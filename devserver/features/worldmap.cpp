// Places that a lord takes on the lands, and what they give.
#include "config/lands.h"
#include "devserver/economy.h"
#include "devserver/server.h"
#include "devserver/features/combat.h"
#include "devserver/features/journey.h"
#include "devserver/features/yields.h"
#include "devserver/grow.h"
#include "message/lands.h"
#include "record/army.h"
#include "record/guide.h"
#include "record/player.h"
#include "record/world.h"
#include "rules/city/fieldyields.h"
#include "rules/economy/currencytypes.h"
#include "rules/tables/config.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/world/bootcamp.h"
#include "rules/world/brushmgr.h"
#include "rules/world/buildingmanager.h"
#include "rules/world/gathering.h"
#include "rules/world/guards.h"
#include "rules/world/respoint.h"

namespace dev {
namespace {

config::landplace FindPlace(int64_t id, const char* type) {
    const auto building = Config<config::landplace>(id);
    Require(building && building.buildingtype() == type, "没有这个建筑");
    return building;
}

record::building& FindHeldPlace(RealmView& world, int64_t place) {
    auto* row = world.FindOne<record::building>({.tmplId = place});
    Require(row && row->status() & BUILDING_STATUS::OCCUPIED, "没有占领这个建筑");
    return *row;
}

CostList Toll(const config::landplace& building) {
    const script::Table outpost = Buildings().GetOutpostTmpl(building.param());
    return outpost ? ReadCosts(outpost.Sub("cost")) : CostList();
}

void RefillCamp(Lord& lord, record::bootcamp& offer, const config::camp& camp) {
    offer.Set({.amount = camp.amount(), .freshTime = lord.Now()});
}

// Marks a place as held by the lord. An outpost opens the way behind it if that costs nothing. A field begins
// to yield, and a hermit tells his story.
void MarkHeld(Lord& lord, const config::landplace& building) {
    const int64_t id = building.id();
    const std::string type = building.buildingtype();
    const bool opens =
        type == "secretdoor" || type == "switch" || (type == "outpost" && Toll(building).empty());
    FindOrAdd<record::building>(lord, {.tmplId = id})
        .Set({.status = BUILDING_STATUS::OCCUPIED | (opens ? BUILDING_STATUS::OPENED : 0)});
    if (type == "respoint") FindOrAdd<record::respoint>(lord, {.buildId = id}).Set({.freshTime = lord.Now()});
    if (type == "bootcamp")
        RefillCamp(lord, FindOrAdd<record::bootcamp>(lord, {.buildId = id}),
                   BootCamps().GetBootCampTmpl(building.param()));
    if (type == "plot" || type == "switch")
        FindOrAdd<record::plot>(lord).Set({.mapPlotId = building.param()});
    for (double passage : building.opens().Numbers())
        FindOrAdd<record::building>(lord, {.tmplId = static_cast<int64_t>(passage)})
            .Set({.status = BUILDING_STATUS::OPENED});
    if (type == "plot" || type == "bootcamp") Give(lord, ReadDrops(building.dropList()));
}

void TakePlace(Lord& lord, const config::landplace& building, bool afterFight) {
    MarkHeld(lord, building);
    if (building.buildingtype() != "secretdoor") RevealNextPlace(lord, building.id(), afterFight);
}

bool MayBeTaken(const config::landplace& building) {
    static const std::set<std::string> taken{"outpost",  "respoint",   "transfer", "brush", "attrschool",
                                             "bootcamp", "secretdoor", "switch",   "plot"};
    return building && taken.contains(building.buildingtype());
}

bool HasRoomForField() { return Buildings().GetOccupiedResNum() < Buildings().GetResLvOccypyNum().first; }

void AddSchool(Lord& lord, const config::landplace& school) {
    FindOrAdd<record::attrschool>(lord, {.tmplId = school.param()});
}

// Lets the lord take a place, after a fight against its guards. A field that the lord has given up has no
// guards any more. `makeRoom` runs before the place is taken.
void WinPlace(Lord& lord, const config::landplace& building,
              const std::function<void(Lord&)>& makeRoom = [](Lord&) {}) {
    Require(!Buildings().IsBuildingOccupied(building.id()), "已经占领了这个建筑");
    Fight fight = FightAgainstGuards(building, building.monsterId());
    if (fight.teams.empty() || lord.FindOne<record::respoint>({.buildId = building.id()})) {
        makeRoom(lord);
        return TakePlace(lord, building, false);
    }
    fight.won = [building, makeRoom](Lord& winner) {
        makeRoom(winner);
        TakePlace(winner, building, true);
        return ReadDrops(Config<config::guards>(building.monsterId()).dropList());
    };
    StartFight(lord, fight);
}

const OnRequest occupy{[](Lord& lord, const request::Building_Occupy& request) {
    const auto building = Config<config::landplace>(request.buildId);
    Require(MayBeTaken(building), "没有这个建筑");
    Require(building.buildingtype() != "respoint" || HasRoomForField(), "你的矿场已满，请先放弃已占领的矿场");
    WinPlace(lord, building);
}};

const OnRequest clearWay{[](Lord& lord, const request::Building_OutpostOpen& request) {
    auto* outpost = lord.FindOne<record::building>({.tmplId = request.buildId});
    Require(outpost && outpost->status() == BUILDING_STATUS::OCCUPIED, "没有占领这个建筑");
    Pay(lord, Toll(Buildings().GetBuildingTmpl(request.buildId)));
    outpost->Set({.status = BUILDING_STATUS::OCCUPIED | BUILDING_STATUS::OPENED});
}};

// Fights for a stage of a tower. The next stage opens after a victory. Only the first
// victory brings a reward.
const OnRequest climb{[](Lord& lord, const request::Building_BrushCombat& request, AfterReply& after) {
    const int64_t id = request.buildId, stage = request.stage;
    const config::landplace tower = FindPlace(id, "brush");
    FindHeldPlace(lord, id);
    const config::towerstage row = GetManager<BrushMgr>().GetBrushTmpl(tower.param()).Sub(stage);
    Require(bool(row), "没有这个关卡");
    Require(stage <= FindOrAdd<record::brush>(lord, {.buildId = id}).passLv() + 1, "请先通过上一关");
    Fight fight = FightAgainstGuards(tower, row.monsterId());
    fight.won = [id, stage, drops = ReadDrops(row.dropList())](Lord& winner) {
        auto& passed = FindOrAdd<record::brush>(winner, {.buildId = id});
        if (stage <= passed.passLv()) return DropList();
        passed.Set({.passLv = stage});
        return drops;
    };
    after = [&lord, fight] { StartFight(lord, fight); };
}};

const OnRequest learn{[](Lord& lord, const request::Building_AttrSchoolCombat& request) {
    const config::landplace school = FindPlace(request.buildId, "attrschool");
    FindHeldPlace(lord, request.buildId);
    Require(!lord.FindOne<record::attrschool>({.tmplId = school.param()}), "已经学过了");
    AddSchool(lord, school);
}};

const OnRequest recruit{[](Lord& lord, const request::Building_BootCampBuy& request) {
    RealmView& world = lord;
    const config::camp camp = BootCamps().GetBootCampTmpl(FindPlace(request.buildId, "bootcamp").param());
    const int64_t amount = request.amount;
    auto& offer = world.FindOrThrow<record::bootcamp>({.buildId = request.buildId});
    if (lord.Now() - offer.freshTime() >= camp.time()) RefillCamp(lord, offer, camp);
    if (amount != 0) {
        Require(amount > 0 && amount <= offer.amount(), "士兵已经招募完了");
        Pay(lord, ReadCosts(camp.price().Sub(camp.level())), amount);
        offer.Add({.amount = -amount});
        const int64_t kind = camp.soldierTmplId();
        const auto* own = world.FindOne<record::soldier>({.tmplId = kind});
        AddToReserve(world, kind, own ? own->level() : 1, amount);
    }
}};

record::building& RequireFieldToGiveUp(Lord& lord, int64_t field) {
    auto& building = FindHeldPlace(lord, field);
    Require(ResPoints().MayGiveUp(), "今日放弃次数用完了");
    return building;
}
void GiveUpField(Lord& lord, int64_t field) {
    auto& building = RequireFieldToGiveUp(lord, field);
    const int64_t times = ResPoints().GivenUpToday() + 1;
    FindOrAdd<record::unoccupytimes>(lord).Set({.amount = times, .refreshTime = lord.Now()});
    // The yield is kept until the lord holds the field again.
    UpdateFieldYield(lord, lord.FindOrThrow<record::respoint>({.buildId = field}));
    building.Set({.status = building.status() & ~BUILDING_STATUS::OCCUPIED});
}

const OnRequest giveUp{
    [](Lord& lord, const request::Building_GiveUpOccupy& request) { GiveUpField(lord, request.buildId); }};

// Takes a field in exchange for another one, which the lord keeps until the new one is won.
const OnRequest exchange{[](Lord& lord, const request::Building_ReplaceOccupy& request) {
    const script::Table wanted = FindPlace(request.buildId, "respoint");
    RequireFieldToGiveUp(lord, request.givenUp);
    WinPlace(lord, wanted, [given = request.givenUp](Lord& winner) { GiveUpField(winner, given); });
}};

// Counts that the fields were gathered. Returns the pause in seconds until the next time, which is longer the
// more often a field is gathered on a day.
int64_t AdvanceGatherCooldown(Lord& lord, int64_t currency) {
    int64_t rest = Config<config::fieldpause>().Sub(1).cdtime();
    for (auto* field : lord.All<record::respoint>()) {
        const FieldYield yield(*field);
        if (!yield.isHeld || yield.currency != currency) continue;
        field->Add({.gatherTimes = 1});
        rest = std::max(rest, ResPoints().GetResPointCdTime(*field));
    }
    return rest;
}

const DailyTimer rested{0, 0, [](Lord& lord) {
    for (auto* field : lord.All<record::respoint>()) field->Set({.gatherTimes = 0});
}};

const OnRequest gather{[](Lord& lord, const request::Building_CurrencyGather& request) {
    const int64_t currency = request.currency;
    auto& player = lord.FindOrThrow<record::player>();
    Require(currency >= CURRENCY_TYPE::Coin && currency <= CURRENCY_TYPE::Iron, "没有这种资源");
    Require(player.gatherCdTime() <= lord.Now(), "采集冷却中");
    Pay(lord,
        {{DROP_TYPE::Currency, CURRENCY_TYPE::Token, LogicGlobalDef.Number("BuildingCurrencyGatherToken")}});
    Give(lord, {{DROP_TYPE::Currency, currency, GatheringYield(static_cast<int>(currency))}});
    player.Set({.gatherCdTime = lord.Now() + AdvanceGatherCooldown(lord, currency)});
}};

const OnRequest endRest{[](Lord& lord, const request::Building_CurrencyGatherAccel&) {
    auto& player = lord.FindOrThrow<record::player>();
    Require(player.gatherCdTime() > lord.Now(), "没有在冷却");
    PayGold(lord, PriceToEndRest(player.gatherCdTime() - lord.Now()));
    player.Set({.gatherCdTime = lord.Now()});
}};

// ---- lands for accounts that haven't fought for them

// Takes all places of the land that aren't guarded by teams of at least level `guards`. Returns true if none
// of these teams blocks the way to the next land.
bool ConquerLand(Lord& lord, int64_t land, int64_t guards) {
    bool isWhole = true;
    for (const config::reach& place : ConfigList<config::reach>(land).Rows()) {
        const auto building = Config<config::landplace>(place.buildId());
        const int64_t id = building.id(), behind = place.behind();
        constexpr double easy = 4;  // guards are ignored if the lord's power is this many times theirs
        const bool isGuarded =
            Config<config::guards>(building.monsterId()).level() >= guards && PowerRatioToGuards(id) < easy;
        if (behind && !Buildings().IsBuildingOpened(behind)) {
            isWhole = false;
            continue;
        }
        RevealPlace(lord, id);
        if (isGuarded) isWhole = isWhole && building.buildingtype() != "outpost";
        if (isGuarded || !MayBeTaken(building) || Buildings().IsBuildingOccupied(id) ||
            (building.buildingtype() == "respoint" && !HasRoomForField()))
            continue;
        MarkHeld(lord, building);
        DeleteStory(lord, id);
        if (building.buildingtype() == "outpost")
            lord.FindOrThrow<record::building>({.tmplId = id})
                .Set({.status = BUILDING_STATUS::OCCUPIED | BUILDING_STATUS::OPENED});
        if (building.buildingtype() == "attrschool") AddSchool(lord, building);
        if (building.buildingtype() == "plot") MarkStoryTold(lord, building.param());
    }
    return isWhole;
}

}  // namespace

void ConquerEasyPlaces(Lord& lord, int64_t level) {
    ScopedRecordSource scope(lord);
    int64_t land = 1;
    while (ConquerLand(lord, land, GuardsFor(level)) && OpenLand(lord, land + 1)) ++land;
    lord.FindOrThrow<record::plot>().Set({.mapPlotId = 0});
}

}  // namespace dev
