// Actions shared by several views of the city.
#pragma once
#include "engine/node.h"
#include "rules/city/citywork.h"

// Collects the yields of the city's producers and of the player's resource points on the map, and shows them.
void CollectAllYields(engine::Node& owner);
// Asks the members of the player's country to help with a building's work.
void AskForHelp(const RecordPtr& homebuilding);
// Finishes a building's work in progress without a confirmation. Shows a message if the player has too little
// gold.
void FinishBuildingForGold(const BuildingState& building, int64_t slot = 0, Kept<void()> done = nullptr);
// Asks whether to spend gold. `text` contains {1} for the currency and {2} for the price. Shows a message if
// the player has too little gold.
void ConfirmGoldPayment(const std::string& text, double price, Kept<void()> pay);
