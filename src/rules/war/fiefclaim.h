// Whether the player can have a fief in a city, and what they get for giving it up.
#pragma once
#include "record/names/warmap.h"
#include "rules/records/record.h"

struct FiefClaim {
    // Held: the player has a fief in the city. CoolingDown: the cooldown after giving up a fief is running.
    // Full: the player's title allows no more fiefs.
    enum class State { Held, CoolingDown, Full, Open, Closed };
    int64_t devotion = 0, devotionNeeded = 0;
    bool hasWay = false;  // the capital is connected to the city
    State state = State::Closed;

    static FiefClaim Of(int64_t city);
};

// Silver that the player gets back. `donations` is the "warDevotePlayer" with what they have spent there.
double FiefRefund(const record::warDevotePlayer& donations);
