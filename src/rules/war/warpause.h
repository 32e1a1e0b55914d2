// Whether there is a war for the player. When his season has ended it rests, until the hour at which the next
// one takes him in.
#pragma once
#include <cstdint>
#include <string>
#include <vector>

enum class WarState {
    Ahead,  // he may choose a country whenever he likes
    Runs,  // he belongs to one
    Rests
};
WarState WarNow();
inline bool IsWarResting() { return WarNow() == WarState::Rests; }
int64_t WarGoesOnAt();  // while it rests
std::string TellWarGoesOn();  // "国战10:00继续", with the day when that is further off

std::vector<int64_t> SeasonHours();  // at which seasons take lords in: seconds of each day
