// When the war continues for a player who waits for the next season. Only the server knows it.
#pragma once
#include <cstdint>
#include <functional>
#include <string>

class TqrNetMsg;

// Reads the reply to `War_WaitPlayerAmount`; 0 if it has no time.
int64_t WarGoesOnIn(const TqrNetMsg& reply);
void ForgetWhenWarGoesOn();  // for another player
// Asks only if the time isn't known, and at most every five minutes.
void AskWhenWarGoesOn(std::function<void()> answered);
std::string TellWarGoesOn();  // "国战10:00继续", with the date if it is more than a day away
std::string DayAndHour(int64_t time);  // "1-13 10:00"
