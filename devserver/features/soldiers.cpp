// Upgrades of soldier types, and training.
#include "config/city.h"
#include "devserver/features/armylife.h"
#include "devserver/features/chat.h"
#include "devserver/features/tasks.h"
#include "devserver/markup.h"
#include "devserver/server.h"
#include "message/soldiers.h"
#include "record/army.h"
#include "record/city.h"
#include "record/player.h"
#include "rules/army/soldiermanager.h"
#include "rules/army/soldierprices.h"
#include "rules/city/citymgr.h"
#include "rules/city/citywork.h"
#include "rules/clock/servertime.h"

namespace dev {
namespace {

constexpr const char* barracksTooLow = "兵营等级不足";

record::soldier& FindSoldierType(Lord& lord, int64_t tmplId) {
    return lord.FindOrThrow<record::soldier>({.tmplId = tmplId});
}

void AddSoldierType(Lord& lord, int64_t tmplId) {
    const auto tmpl = Soldiers().GetSoldierTemplate(tmplId);
    lord.Add<record::soldier>(
        {.tmplId = tmplId, .level = tmpl.initLv(1), .star = tmpl.initStar(), .new_ = 1});
}

// Returns the common soldier types with the level of the barracks that unlocks each.
const std::vector<std::pair<int64_t, int64_t>>& OpenedTypes() {
    static const auto types = [] {
        std::vector<std::pair<int64_t, int64_t>> types;  // level of the barracks, type
        for (const SoldierManager::Entry& entry : Soldiers().GetRaceSoldiers(SoldierManager::AllRaces))
            if (const int64_t level = entry.tmpl.openlv()) types.emplace_back(level, entry.tmplId);
        return types;
    }();
    return types;
}
const OnChange opened{{"homebuilding", "soldier"}, [](Lord& lord) {
    const int64_t barracks = City().LevelOfFunc(CityMgr::BuildingFunc_Soldier);
    for (const auto& [level, type] : OpenedTypes())
        if (level <= barracks && !lord.FindOne<record::soldier>({.tmplId = type})) AddSoldierType(lord, type);
}};

const OnRequest level{[](Lord& lord, const request::Soldier_LevelUpgrade& request) {
    auto& type = FindSoldierType(lord, request.tmplId);
    const auto row = Soldiers().GetSoldierUpLvTmpl(type.tmplId(), type.level());
    Require(row && Soldiers().GetBarrackTmpl().soldierLv() > type.level(), barracksTooLow);
    Pay(lord, ReadCosts(row));
    type.Add({.level = 1});
}};

const OnRequest star{[](Lord& lord, const request::Soldier_StarUpgrade& request) {
    auto& type = FindSoldierType(lord, request.tmplId);
    const script::Table stars = Soldiers().GetSoldierTemplate(type.tmplId()).upgradeStar(),
                        prices = stars ? stars.Sub(type.star()) : nullptr;
    Require(prices && Soldiers().GetBarrackTmpl().soldierStar() > type.star(), barracksTooLow);
    Pay(lord, ReadCosts(prices));
    type.Add({.star = 1});
    constexpr int64_t famous = 5;
    if (type.star() == famous)
        Proclaim(lord.realm(), Markup("{name}的{soldier}升到了五星",
                                      {{"name", lord.FindOrThrow<record::player>().name()},
                                       {"soldier", Soldiers().GetSoldierTemplate(type.tmplId()).name()}}));
}};

const OnRequest reset{[](Lord& lord, const request::Soldier_Reset& request) {
    auto& type = FindSoldierType(lord, request.tmplId);
    const bool byLevel = request.byLevel;
    const auto tmpl = Soldiers().GetSoldierTemplate(type.tmplId());
    const char* field = byLevel ? "level" : "star";
    const int64_t first = byLevel ? tmpl.initLv(1) : tmpl.initStar(), reached = type.Int(field);
    Require(reached > first, byLevel ? "该兵种无需重置等级" : "该兵种无需重置星级");
    type.Set(field, first);
    Give(lord, ResetRefund(type.tmplId(), reached, byLevel));
}};

const OnRequest unlock{[](Lord& lord, const request::Soldier_Buy& request) {
    const int64_t tmplId = request.tmplId;
    const auto tmpl = Soldiers().GetSoldierTemplate(tmplId);
    Require(tmpl && tmpl.amount() > 0 && !lord.FindOne<record::soldier>({.tmplId = tmplId}),
            "不能解锁该兵种");
    Pay(lord, {{DROP_TYPE::Item, tmpl.itemid(), static_cast<double>(tmpl.amount())}});
    AddSoldierType(lord, tmplId);
}};

const OnRequest unite{[](Lord& lord, const request::Soldier_UnitedSkill& request) {
    const auto& type = FindSoldierType(lord, request.tmplId);
    const record::soldierUniteSkill::Fields place{.soldierId = type.id(), .pos = request.pos};
    const auto* raised = lord.FindOne<record::soldierUniteSkill>(place);
    const script::Table united = Soldiers().GetSoldierTemplate(type.tmplId()).uniteSkills(),
                        levels = united ? united.Sub(request.pos) : nullptr,
                        next = levels ? levels.Sub((raised ? raised->level() : 0) + 1) : nullptr;
    Require(bool(next), "已达到最高等级");
    Require(Soldiers().checkUniteSkillCondition(config::soldierskill(next)).isMet, "条件不足");
    FindOrAdd<record::soldierUniteSkill>(lord, place).Add({.level = 1});
}};

// ---- training

// Takes soldiers that the recruiting office has ready, at most `most`. Stores how many are left, and
// counts new ones from now on.
int64_t TakeRecruits(record::soldier& type, int64_t most) {
    const int64_t ready = Soldiers().GetSoldierPreBuildAmount(type.tmplId()), taken = std::min(ready, most);
    const auto office = OneRecord<record::homebuilding>(
        {.tmplId = City().BuildingOfFunc(CityMgr::BuildingFunc_Recruit).id()});
    if (!office || office->level() == 0) return 0;
    const int64_t built = office->refreshTime(),
                  period = std::max<int64_t>(1, City().GetRecruitTmpl().buildTime());
    type.Set(
        {.preBuildAmt = ready - taken, .preBuildTime = built + (ServerTime() - built) / period * period});
    return taken;
}

}  // namespace

void UpdateRecruits(Lord& lord) {
    for (auto* type : lord.All<record::soldier>()) TakeRecruits(*type, 0);
}

namespace {

void EndTraining(Lord& lord, record::trainsoldier& order) {
    AddToReserve(lord, order.tmplId(), order.level(), order.amount());
    lord.Delete(order);
}
const RowTimer trained{&record::trainsoldier::endTime, EndTraining};

const OnRequest build{[](Lord& lord, const request::Soldier_Build& request) {
    auto& type = FindSoldierType(lord, request.tmplId);
    const int64_t amount = request.amount, tmplId = type.tmplId(), level = type.level();
    const auto barracks = Soldiers().GetBarrackTmpl();
    Require(barracks && level <= barracks.soldierBuildLv(), barracksTooLow);
    Require(amount > 0 && amount <= barracks.buildAmount(), "超出训练上限");
    Require(std::ssize(lord.All<record::trainsoldier>()) < TrainSlotCount(), "兵营训练队列已满");
    Pay(lord, TrainingPrice(tmplId, level, amount));
    const int64_t seconds = TrainingSeconds(tmplId, level, amount), ready = TakeRecruits(type, amount),
                  rest = amount - ready;
    AddToReserve(lord, tmplId, level, ready);
    if (rest > 0)
        lord.Add<record::trainsoldier>({.tmplId = tmplId,
                                        .level = level,
                                        .amount = rest,
                                        .bgTime = lord.Now(),
                                        .endTime = lord.Now() + seconds});
    CountTaskProgress(lord, request.messageTag, amount);
}};

// If the soldiers have already arrived, there is nothing to pay.
const OnRequest accelerate{[](Lord& lord, const request::Soldier_Accele& request) {
    if (auto* order = lord.Find<record::trainsoldier>(request.trainsoldierId)) {
        PayGold(lord, Soldiers().GetFastTrainCostGold(static_cast<double>(order->endTime() - lord.Now())));
        EndTraining(lord, *order);
    }
}};

const OnRequest instant{[](Lord& lord, const request::Soldier_InstantBuild& request) {
    auto& order = lord.FindOrThrow<record::trainsoldier>({.dataId = request.trainsoldierId});
    if (request.finishNow) {
        PayGold(lord, Soldiers().GetFastTrainCostGold(
                          TrainingSeconds(GetRecord<record::trainsoldier>(order.id()))));
        EndTraining(lord, order);
    } else {
        for (const Cost& paid : TrainingPrice(order.tmplId(), order.level(), order.amount()))
            Give(lord, {{paid.type, paid.param, paid.value}});
        lord.Delete(order);
    }
}};

// ---- soldiers of lower levels rise to their type's level

const OnRequest reserveRises{[](Lord& lord, const request::Team_HomeSoldierUpLv& request) {
    const auto& stack = lord.FindOrThrow<record::homesoldier>({.dataId = request.homesoldierId});
    const int64_t amount = request.amount, tmplId = stack.tmplId(), level = stack.level(),
                  to = FindSoldierType(lord, tmplId).level();
    Require(level < to && amount > 0 && amount <= stack.amount(), "兵种数量不足");
    Pay(lord, LevelRaisePrice(tmplId, level, to, amount));
    TakeFromReserve(lord, tmplId, level, amount);
    AddToReserve(lord, tmplId, to, amount);
}};

const OnRequest troopRises{[](Lord& lord, const request::Team_SoldierUpLv& request) {
    auto& troop = lord.FindOrThrow<record::teamsoldier>({.teamId = request.teamId, .tmplId = request.tmplId});
    const int64_t to = FindSoldierType(lord, request.tmplId).level();
    Require(troop.level() < to, "已达到最高等级");
    Pay(lord, LevelRaisePrice(request.tmplId, troop.level(), to, troop.amount()));
    troop.Set({.level = to});
}};

}  // namespace
}  // namespace dev
