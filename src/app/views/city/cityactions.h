// What several views of the city let the player do.
#pragma once
#include "engine/node.h"
#include "rules/city/citywork.h"

// Collects what the city's producers and the player's points in the field have yielded, and shows it.
void CollectAll(engine::Node& owner);
// Asks the members of the player's country to help with a building's work.
void AskForHelp(const RecordPtr& homebuilding);
// Ends a building's running work without a question. The player is told when he has too little gold.
void FinishAtOnce(const BuildingState& building, int64_t slot = 0, std::function<void()> done = nullptr);
// "Spend so much gold to ...?" The player is told when he has too little. The text holds {1} for the currency
// and {2} for the price.
void AskForGold(const std::string& text, double price, std::function<void()> pay);
