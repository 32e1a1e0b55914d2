// The time at which the war continues for a player who waits for the next season. Only the server knows this
// time.
#pragma once
#include <cstdint>
#include <string>

#include "base/kept.h"

// Requests the time from the server. Does nothing if the time is known, or if the last request was sent less
// than five minutes ago.
void RequestWarResumeTime(Kept<void()> answered);
std::string WarResumeText();  // "国战10:00继续", with the date if it is more than a day away
std::string DayAndHourText(int64_t time);  // "1-13 10:00"
