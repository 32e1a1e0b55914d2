// Whether there is a war for the player. When his season has ended it rests, until the next one takes him in.
#pragma once

enum class WarState {
    Ahead,  // he may choose a country whenever he likes
    Runs,  // he belongs to one
    Rests
};
WarState WarNow();
inline bool IsWarResting() { return WarNow() == WarState::Rests; }
