// What the player can currently do with a building of the home city.
#pragma once
#include "record/names/army.h"
#include "record/names/city.h"
#include "rules/city/citythings.h"
#include "rules/economy/cost.h"

constexpr int64_t FreeFinishWindow = 300;  // construction can be finished for free in its last seconds

enum class BuildingBubble {
    UpgradeFree = 1,
    UpgradeHelp,
    UpgradeGold,
    CollectCurrency,
    None,
    UseWallProtect
};
BuildingBubble BubbleOf(const BuildingState& building);

// True if the player can ask their country for help with the construction.
bool MayAskHelp(const PtrTo<record::homebuilding>& building);
bool HasProduction(const BuildingState& building);  // true if there is something to collect
// Currency that can be collected; 0 if there is none or its storage is full.
int64_t CollectableCurrency(const BuildingState& building);
bool HasYieldToCollect(int64_t currency);  // true if any building has this currency to collect
int64_t StorageLevel();
double StorageCapacity(int64_t currency);  // 0: unlimited
bool IsStorageFull(int64_t currency);

// Returns the first unmet condition for the building's next level as a text, or "". Costs aren't checked.
// Lists set `withSeasons` to false, because only the building's dialog shows the condition about the war's
// seasons.
std::string UnmetCondition(const BuildingState& building, bool withSeasons = true);
// Another building that must be upgraded first; 0 if none.
int64_t BuildingNeededFirst(const BuildingState& building);

// The building level up to which upgrades cost half. It depends on the highest war level that the player has
// fought in. 0 means full price, as always below war level 2.
int64_t LastHalfPriceLevel(const BuildingState& building, int64_t warLevel);
CostList UpgradeCosts(const BuildingState& building);

// Number of construction or training slots: those that the player owns, and more with a monthly card.
int64_t BuildSlotCount();
int64_t TrainSlotCount();
PtrsTo<record::trainsoldier> RunningTrainings();  // sorted by end time
bool IsTrainSlotFree();
// Price for finishing a construction now; 0 within the free window.
int64_t GoldToFinish(int64_t upgradeTime);
