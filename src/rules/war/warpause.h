// Whether there is a war for the player. When his season has ended it rests, until the next one takes him in.
#pragma once
#include <cstdint>

enum class WarState {
    Ahead,  // he may choose a country whenever he likes
    Runs,  // he belongs to one
    Rests
};
WarState WarNow();
int64_t WarGoesOnAt();  // 0: nobody has told yet
void SetWarGoesOnAt(int64_t time);
inline bool IsWarResting() { return WarNow() == WarState::Rests; }
