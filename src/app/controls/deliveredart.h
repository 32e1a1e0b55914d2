#pragma once
#include <string>

// The icon `name` if its art was delivered, else the icon `drawn` in this project. Names are those of
// SetIcon: "hero1/421", "#mainmenu/func_3.png".
std::string DeliveredIcon(const std::string& name, const std::string& drawn);
std::string HeroIcon(const std::string& icon);  // a hero's head on cards of fights and offices
// For the bars and bubbles over the maps.
std::string SmallCurrencyIcon(int64_t type, const std::string& sheet = "mainmenu");
