// The entry into the country war: what the player must choose and see before the map is shown.
#pragma once
#include <functional>

#include "engine/node.h"

// Runs `pass` once the player may enter. Popups on the way (choosing a country, a season's result) repeat the
// check when they close. Nothing happens after the view's end.
void CheckHaveCountry(engine::Node& view, std::function<void()> pass);
// `entering` runs right before the map is shown.
void doEnterWorld(engine::Node& view, std::function<void()> entering = nullptr);
// Calls CheckHaveCountry and then doEnterWorld for the running scene.
void EnterWar(std::function<void()> entering = nullptr);
