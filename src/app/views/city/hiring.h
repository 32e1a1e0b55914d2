// Hires another builder or trainer, for a price or with the monthly card.
#pragma once
#include <string>

#include "base/kept.h"
#include "config/names/city.h"
#include "engine/node.h"

enum class Queue { Build, Train };

struct HireWords {
    // The questions that the player is asked. `card`: whether to buy the monthly card, "" not to offer it.
    // `price`: whether to pay the price.
    std::string card, price;
};
// `hired` runs after the server has accepted, `refused` if the player doesn't want the monthly card.
void AskToHire(engine::Node& owner, Queue queue, const HireWords& words, Kept<void()> hired = nullptr,
               Kept<void()> refused = nullptr);
config::hireoffer FindHireOffer(Queue queue);  // price row of the next one to hire; null if there is none
