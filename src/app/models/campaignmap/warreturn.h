// When the war goes on for a player who waits for his next season: the server knows.
#pragma once
#include <cstdint>
#include <functional>
#include <string>

int64_t WarGoesOnAt();  // 0: nobody has told yet
void SetWarGoesOnAt(int64_t time);  // from an answer to `War_WaitPlayerAmount`
void ForgetWhenWarGoesOn();  // for another player
void AskWhenWarGoesOn(std::function<void()> answered);  // when that isn't known, and not again and again
std::string TellWarGoesOn();  // "国战10:00继续", with the day when that is further off
