// Works of the home city: what the player may do with a building now.
#pragma once
#include "rules/city/citythings.h"
#include "rules/economy/cost.h"

constexpr int64_t FreeFinishWindow = 300;  // the last seconds of a building's work cost nothing

enum class BuildingBubble {
    UpgradeFree = 1,
    UpgradeHelp,
    UpgradeGold,
    CollectCurrency,
    None,
    UseWallProtect
};
BuildingBubble BubbleOf(const BuildingState& building);

bool MayAskHelp(const RecordPtr& homebuilding);     // of the player's country, with its running work
bool HasProduction(const BuildingState& building);  // something waits to be collected
int64_t YieldsOf(const BuildingState& building);    // their currency; 0: none wait, or there is no room
bool HasYields(int64_t currency);                   // in any building
int64_t StorageLevel();
double StorageCapacity(int64_t currency);           // 0: not limited
bool IsStorageFull(int64_t currency);

// What keeps the building's next step from starting, as a text; "" when nothing does. Prices don't count.
// Lists leave the war's seasons out: the dialog tells of them.
std::string UnmetCondition(const BuildingState& building, bool withSeasons = true);
int64_t UnmetBuilding(const BuildingState& building);  // another building that must be raised first; 0: none

// From the second war level on, who fought that long pays half up to some building level; 0: the full price.
int64_t HalfPriceLevel(const BuildingState& building, int64_t warLevel);
CostList StepCosts(const BuildingState& building);

// Slots of the queue: those that the player owns, and with the monthly card one more.
int64_t BuildSlots();
int64_t TrainSlots();
std::vector<RecordPtr> RunningTrainings();  // the next to end comes first
bool IsTrainSlotFree();
int64_t GoldToFinish(int64_t upgradeTime);  // of a building's running work; 0 within the free window
