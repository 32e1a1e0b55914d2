// Building and upgrading in the home city.
#include "devserver/features/city.h"

#include "config/city.h"
#include "devserver/features/armylife.h"
#include "devserver/features/feeds.h"
#include "devserver/features/tasks.h"
#include "devserver/features/yields.h"
#include "devserver/server.h"
#include "message/city.h"
#include "message/social.h"
#include "record/player.h"
#include "row/city.h"
#include "rules/city/citymgr.h"
#include "rules/city/citywork.h"
#include "rules/economy/activitymgr.h"
#include "rules/economy/currencytypes.h"

namespace dev {

record::homebuilding& BuildingRow(Lord& lord, const BuildingState& building) {
    const int64_t tmplId = building.tmpl.id();
    auto* row = lord.FindOne<record::homebuilding>({.tmplId = tmplId});
    return row ? *row
               : lord.Add<record::homebuilding>(
                     {.tmplId = tmplId, .level = building.level, .refreshTime = lord.Now()});
}

void RaiseBuilding(Lord& lord, record::homebuilding& building) {
    const config::building tmpl = City().GetBuildingTmpl(building.tmplId());
    if (CityMgr::IsProducer(tmpl)) UpdateYield(lord, tmpl.param());  // counts the yield at the old level
    if (tmpl.func() == CityMgr::BuildingFunc_Recruit) UpdateRecruits(lord);
    building.Add({.level = 1});
    building.Set({.posId = 0, .upgradeTime = 0, .upgradeCsKey = ""});
}

namespace {

void FinishUpgrade(Lord& lord, record::homebuilding& building) {
    const int64_t experience =
        City().GetBuildingTmpl(building.tmplId()).upgrade().Sub(building.level()).playerExp();
    RaiseBuilding(lord, building);
    GainPlayerExp(lord, experience);
}
const RowTimer finished{&record::homebuilding::upgradeTime, FinishUpgrade};

void StartUpgrade(Lord& lord, const BuildingState& building, int64_t slot) {
    Require(building.upgradeTime == 0, "正在建造中");
    Require(bool(building.NextLevelRow()), "已达到最高等级");
    ThrowIfRefused(UnmetCondition(building));
    std::set<int64_t> busy;
    for (auto* row : lord.All<record::homebuilding>())
        if (row->upgradeTime() > 0) busy.insert(row->posId());
    Require(std::ssize(busy) < BuildSlotCount(), "建筑队列已满");
    for (int64_t free = 1; slot == 0 || busy.contains(slot); ++free) slot = free;
    Pay(lord, UpgradeCosts(building));
    auto& row = BuildingRow(lord, building);
    row.Set({.posId = slot, .upgradeTime = lord.Now() + building.NextLevelRow().buildTime()});
}

// Adds the rows of the city's yields at the login. The client needs them to show whether
// something can be collected.
const OnLogin yields([](Lord& lord) {
    for (int64_t currency = CURRENCY_TYPE::Coin; currency <= CURRENCY_TYPE::Crystal; ++currency)
        if (!lord.FindOne<row::calcore>({.currencyType = currency})) UpdateYield(lord, currency);
});

// Asks the country and the alliance for help with a building's upgrade, at most once per upgrade.
const OnRequest askForHelp{[](Lord& lord, const request::Country_HelpCreate& request) {
    auto& building = lord.FindOrThrow<record::homebuilding>({.dataId = request.homebuildingId});
    Require(building.upgradeTime() > 0, "该建筑没有在升级");
    Require(building.upgradeCsKey().empty(), "已发送过协助请求");
    building.Set({.upgradeCsKey = std::to_string(lord.Now())});
    RequestBuildingHelp(lord, building);
}};

const OnRequest upgrade{[](Lord& lord, const request::Home_BuildingUpgrade& request) {
    const int64_t tmplId = request.tmplId;
    Require(bool(City().GetBuildingTmpl(tmplId)), "没有这个建筑");
    const BuildingState building = BuildingStateOf(tmplId);
    Require(building.level + 1 == (request.levelAndPlace & 0xffff), "等级已经改变");
    if (request.finishNow) {
        Require(building.upgradeTime > 0, "该建筑没有在升级");
        PayGold(lord, GoldToFinish(building.upgradeTime));
        FinishUpgrade(lord, lord.FindOrThrow<record::homebuilding>({.tmplId = tmplId}));
    } else {
        StartUpgrade(lord, building, request.levelAndPlace >> 16 & 0xff);
        CountTaskProgress(lord, request.messageTag, 1);
    }
}};

void BuySlot(Lord& lord, const config::hireoffer& price, const char* field) {
    Require(bool(price), "已达到最大数量");
    Require(Activities().HaveMonthlyCard() || !price.vip(), "需要月卡");
    Pay(lord, ReadCosts(price));
    lord.FindOrThrow<record::player>().Add(field, 1);
}

const OnRequest worker{
    [](Lord& lord, const request::Home_BuyWorker&) { BuySlot(lord, City().GetBuyWorkerTmpl(), "worker"); }};
const OnRequest trainer{[](Lord& lord, const request::Home_BuyTrainer&) {
    BuySlot(lord, City().GetBuyTrainerTmpl(), "trainer");
}};

}  // namespace
}  // namespace dev
