// Presents a rare hero on the whole screen. A tap moves the hero to `place` on the screen.
#pragma once
#include <functional>

#include "base/geometry.h"
#include "script/value.h"

void ShowRareHero(
    const script::Table& hero, int64_t level, base::Vec2 place, std::function<void()> then = [] {});
