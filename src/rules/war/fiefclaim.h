// Whether the player can have a fief in a city.
#pragma once
#include <cstdint>

struct FiefClaim {
    // Held: the player has a fief in the city. CoolingDown: the cooldown after giving up a fief is running.
    // Full: the player's title allows no more fiefs.
    enum class State { Held, CoolingDown, Full, Open, Closed };
    int64_t devotion = 0, devotionNeeded = 0;
    bool hasWay = false;  // the capital is connected to the city
    State state = State::Closed;

    static FiefClaim Of(int64_t city);
};
