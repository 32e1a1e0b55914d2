// A hero worth the whole screen, over the scene. A tap sends it to its place there.
#pragma once
#include <functional>

#include "base/geometry.h"
#include "script/value.h"

void ShowRareHero(
    const script::Table& hero, int64_t level, base::Vec2 place, std::function<void()> then = [] {});
