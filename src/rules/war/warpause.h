// The state of the war for the player. After the end of their season, it is paused until they enter the next
// one.
#pragma once
#include <cstdint>

enum class WarState {
    Ahead,  // the player can choose a country at any time
    Runs,  // the player belongs to a country
    Paused
};
WarState CurrentWarState();
int64_t WarResumeTime();  // time when the war continues; 0 if unknown
void SetWarResumeTime(int64_t time);
inline bool IsWarPaused() { return CurrentWarState() == WarState::Paused; }
