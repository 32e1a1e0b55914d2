#include "rules/city/citywork.h"

#include <cmath>

#include "config/city.h"
#include "config/season.h"
#include "record/alliance.h"
#include "record/army.h"
#include "record/city.h"
#include "record/player.h"
#include "rules/clock/servertime.h"
#include "rules/economy/activitymgr.h"
#include "rules/economy/currencymanager.h"
#include "rules/tables/localization.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"

BuildingBubble BubbleOf(const BuildingState& building) {
    if (IsInFuture(building.upgradeTime - 1)) {
        if (!IsInFuture(building.upgradeTime - FreeFinishWindow)) return BuildingBubble::UpgradeFree;
        return MayAskHelp(building.record) ? BuildingBubble::UpgradeHelp : BuildingBubble::UpgradeGold;
    }
    if (building.tmpl.type() == CityMgr::Ore && building.record)
        return HasProduction(building) ? BuildingBubble::CollectCurrency : BuildingBubble::None;
    if (building.tmpl.func() == CityMgr::BuildingFunc_Wall && building.record)
        return BuildingBubble::UseWallProtect;
    return BuildingBubble::None;
}

bool MayAskHelp(const PtrTo<record::homebuilding>& building) {
    auto player = OneRecord<record::dsplayerinfo>({.infoPlayerId = PlayerId()});
    return building && building->upgradeCsKey().empty() && player && player->countryId() > 0 &&
           City().GetEmbassyTmpl() &&
           !OneRecord<record::countryBuildingHelp>(
               {.helpPlayerId = PlayerId(), .helpBuilding = building->tmplId()});
}

bool HasProduction(const BuildingState& building) {
    config::producer row = City().GetOreTmpl(building.tmpl.tmplId()).Sub(building.level);
    auto yield = OneRecord<record::calcore>({.currencyType = building.tmpl.param()});
    if (!row || !yield) return false;
    return yield->amount() > 0 || !IsInFuture(yield->refreshTime() + row.buildTime() + 1);
}

int64_t CollectableCurrency(const BuildingState& building) {
    const int64_t currency = building.tmpl.param();
    return BubbleOf(building) == BuildingBubble::CollectCurrency && !IsStorageFull(currency) ? currency : 0;
}

bool HasYieldToCollect(int64_t currency) {
    return std::ranges::any_of(City().GetBuildingTmpls().Rows(), [currency](const config::building& tmpl) {
        return CollectableCurrency(BuildingState(tmpl)) == currency;
    });
}

int64_t StorageLevel() {
    for (const config::building& building : City().GetBuildingTmpls().Rows())
        if (building.type() == CityMgr::Storage) return City().GetBuildingLevel(building.id());
    return 0;
}

double StorageCapacity(int64_t currency) {
    const char* name = CURRENCY_NAME(currency);
    return name ? City().GetStorageTmpl(StorageLevel()).Number(name) : 0;
}

bool IsStorageFull(int64_t currency) {
    double capacity = StorageCapacity(currency);
    return capacity > 0 && Currencies().GetCurrency(currency) >= capacity;
}

int64_t BuildingNeededFirst(const BuildingState& building) {
    const config::buildinglevel needed = building.NextLevelRow().condition().build();
    const int64_t other = needed.build();
    return other && City().GetBuildingLevel(other) < needed.level() ? other : 0;
}

std::string UnmetCondition(const BuildingState& building, bool withSeasons) {
    const config::buildingcondition condition = building.NextLevelRow().condition();
    if (int64_t other = BuildingNeededFirst(building))
        return GetDesc("将{1}升至{2}级", GetDesc(City().GetBuildingTmpl(other).name()),
                       condition.build().level());
    if (PlayerRecord()->level() < condition.playerLv())
        return GetDesc("需要领主达到{1}级", condition.playerLv());
    if (withSeasons && PlayerRecord()->warMaxLevel() < condition.warMaxLevel())
        return GetDesc("需参加过{1}赛季",
                       War().GetWarCampaignlvTmplByWarlevel(condition.warMaxLevel()).name());
    return {};
}

int64_t LastHalfPriceLevel(const BuildingState& building, int64_t warLevel) {
    if (warLevel < 2) return 0;
    int64_t highest = 0, fought = PlayerRecord()->warMaxLevel();
    for (const script::Entry& entry : building.tmpl.upgrade().Entries()) {
        const config::buildingstep step = entry.value.AsTable();
        if (entry.key.Int() >= building.level && step.Has("costReduceWarLevel") &&
            step.costReduceWarLevel() <= fought)
            highest = std::max(highest, entry.key.Int());
    }
    return highest;
}

CostList UpgradeCosts(const BuildingState& building) {
    CostList costs = ReadCosts(building.NextLevelRow().cost());
    if (LastHalfPriceLevel(building, WarLevel()) > 0)
        for (Cost& cost : costs) cost.value = std::ceil(cost.value / 2);
    return costs;
}

namespace {

int64_t CountSlots(const char* column, const char* cardBonus) {
    return PlayerRecord()->Int(column) + (Activities().HaveMonthlyCard() ? LogicGlobalDef.Int(cardBonus) : 0);
}

}  // namespace

int64_t BuildSlotCount() { return CountSlots("worker", "Vip_WorkerAmt"); }
int64_t TrainSlotCount() { return CountSlots("trainer", "Vip_TrainerAmt"); }

PtrsTo<record::trainsoldier> RunningTrainings() {
    auto running = AllRecords<record::trainsoldier>();
    std::erase_if(running, [](const auto& order) { return !IsInFuture(order->endTime()); });
    std::ranges::stable_sort(running, {}, [](const auto& order) { return order->endTime(); });
    return running;
}
bool IsTrainSlotFree() { return std::ssize(RunningTrainings()) < TrainSlotCount(); }

int64_t GoldToFinish(int64_t upgradeTime) {
    const int64_t left = SecondsUntil(upgradeTime - FreeFinishWindow);
    return left > 0 ? CityMgr::GetFastBuildCostGold(static_cast<double>(left)) : 0;
}
