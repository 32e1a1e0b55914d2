// Hires another builder or trainer, for a price or with the monthly card.
#pragma once
#include <functional>
#include <string>

#include "engine/node.h"
#include "script/value.h"

enum class Queue { Build, Train };

struct HireWords {
    std::string card, price;  // questions: buy the monthly card ("": not offered)? pay the price?
};
// `hired` runs after the server has accepted, `refused` if the player doesn't want the monthly card.
void OfferHire(engine::Node& owner, Queue queue, const HireWords& words,
               std::function<void()> hired = nullptr, std::function<void()> refused = nullptr);
script::Table HireOffer(Queue queue);  // price row of the next one to hire; null if there is none
