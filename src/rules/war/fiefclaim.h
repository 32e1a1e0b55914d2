// Whether the player may have a fief in a city.
#pragma once
#include <cstdint>

struct FiefClaim {
    enum class State { Held, Resting, Full, Open, Closed };  // Full: his title allows no more
    int64_t devotion = 0, devotionNeeded = 0;
    bool hasWay = false;  // from the capital
    State state = State::Closed;

    static FiefClaim Of(int64_t city);
};
