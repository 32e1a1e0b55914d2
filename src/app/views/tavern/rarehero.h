// Presents a rare hero on the whole screen. A tap moves the hero to `place` on the screen.
#pragma once
#include "base/geometry.h"
#include "base/kept.h"
#include "config/names/heroes.h"

void ShowRareHero(const config::hero& hero, int64_t level, base::Vec2 place, Kept<void()> then = [] {});
