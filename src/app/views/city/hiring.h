// One more builder or trainer: for the price of the next one, or with the monthly card.
#pragma once
#include <functional>
#include <string>

#include "engine/node.h"
#include "script/value.h"

enum class Queue { Build, Train };

struct HireWords {
    std::string card, price;  // what asks for the monthly card (empty: it isn't offered), and for the price
};
// `refused`: the player wants no card. `hired`: the server agreed.
void OfferHire(engine::Node& owner, Queue queue, const HireWords& words,
               std::function<void()> hired = nullptr, std::function<void()> refused = nullptr);
script::Table HireOffer(Queue queue);  // the next one's price; none when no more can be hired
