// Heroes on a strip of a screen: two sides that face each other, each figure at a place of the layout. They
// walk in from outside.
#pragma once
#include <vector>

#include "engine/node.h"
#include "script/value.h"

enum class WalkSide { Own = 1, Enemy };

struct WalkingHero {
    script::Table tmpl;
    int64_t star = 0, level = 0;
    bool operator==(const WalkingHero&) const = default;
};
std::vector<WalkingHero> OwnHeroes();  // who lead the player's teams, by place
WalkingHero HeroOf(const script::Table& teamInfo);

std::string HeroFigure(const script::Table& heroTmpl);  // the folder of its skeleton

// The place is hidden until the figure has arrived; gives the figure, a child of the strip.
engine::NodePtr WalkIn(engine::Node& strip, engine::Node& place, const WalkingHero& hero, WalkSide side);
engine::NodePtr PutHero(engine::Node& strip, const engine::Node& place, const WalkingHero& hero,
                        WalkSide side);
