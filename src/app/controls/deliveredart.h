#pragma once
#include <string>

// Returns `name` if the artists have delivered this icon, else `drawn`, the name of the project's own icon.
// Both are names for SetIcon: "hero1/421", "#mainmenu/func_3.png".
std::string DeliveredOrDrawnIcon(const std::string& name, const std::string& drawn);
std::string HeroHeadIcon(const std::string& icon);  // icon of a hero's head, for cards in fights and offices
// A currency's icon for the bars and bubbles over the maps.
std::string SmallCurrencyIcon(int64_t type, const std::string& sheet = "mainmenu");
