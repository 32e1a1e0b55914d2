// When the war goes on for a player who waits for his next season: the server knows.
#pragma once
#include <cstdint>
#include <functional>
#include <string>

class TqrNetMsg;

int64_t WarGoesOnIn(const TqrNetMsg& reply);  // to `War_WaitPlayerAmount`; 0 where it tells no time
void ForgetWhenWarGoesOn();  // for another player
void AskWhenWarGoesOn(std::function<void()> answered);  // when that isn't known, and not again and again
std::string TellWarGoesOn();  // "国战10:00继续", with the day when that is further off
std::string DayAndHour(int64_t time);  // "1-13 10:00"
