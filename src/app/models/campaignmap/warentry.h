// The entry into the country war: what the player must choose and see before the map is shown.
#pragma once
#include <functional>

#include "engine/node.h"

// Runs `pass` once the player may enter. Popups on the way (choosing a country, a season's result) repeat the
// check when they close. Nothing happens after the view's end.
void CheckHaveCountry(engine::Node& view, std::function<void()> pass);
// `created` runs once the map's scene has been created, `shown` 0.3 s after it was entered.
void doEnterWorld(engine::Node& view, const script::Function& created = {},
                  const script::Function& shown = {});
// Calls CheckHaveCountry and then doEnterWorld for the running scene.
void EnterWar(const script::Function& created = {}, const script::Function& shown = {});
