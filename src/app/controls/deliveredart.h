#pragma once
#include <string>

// An icon by the name that the game's own art has for it, where somebody has delivered such a file; else what is drawn here. Names are
// those of SetIcon: "hero1/421", "#mainmenu/func_3.png".
std::string DeliveredIcon(const std::string& name, const std::string& drawn);
std::string HeroIcon(const std::string& icon);  // a hero's head on cards of fights and offices
// On the bars and bubbles over the maps.
std::string SmallCurrencyIcon(int64_t type, const std::string& sheet = "mainmenu");
