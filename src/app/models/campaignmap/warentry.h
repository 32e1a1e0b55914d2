// The way into the country war: what the player must have chosen and seen before he enters its map.
#pragma once
#include <functional>

#include "engine/node.h"

// Runs `pass` once the player may enter. Popups on the way (choosing a country, a season's result) ask again
// when they close. Nothing happens after the end of the view.
void CheckHaveCountry(engine::Node& view, std::function<void()> pass);
// `entering` comes right before the map.
void doEnterWorld(engine::Node& view, std::function<void()> entering = nullptr);
void EnterWar(std::function<void()> entering = nullptr);  // both, from the running scene
