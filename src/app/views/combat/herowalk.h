// Two groups of heroes that face each other on a strip of the screen. Figures walk
// in from outside to their positions in the layout.
#pragma once
#include <vector>

#include "config/heroes.h"
#include "engine/node.h"

enum class WalkSide { Own = 1, Enemy };

struct WalkingHero {
    config::hero tmpl;
    int64_t star = 0, level = 0;
    bool operator==(const WalkingHero&) const = default;
};
std::vector<WalkingHero> OwnHeroes();  // leaders of the player's teams, by position
WalkingHero ReadWalkingHero(const script::Table& teamInfo);

std::string HeroSkeletonFolder(const config::hero& heroTmpl);

// Lets the hero walk in to `place`, which is hidden until the hero has arrived. Returns the figure, which is
// a child of `strip`. AddHeroFigure shows the figure there at once.
engine::NodePtr WalkIn(engine::Node& strip, engine::Node& place, const WalkingHero& hero, WalkSide side);
engine::NodePtr AddHeroFigure(engine::Node& strip, const engine::Node& place, const WalkingHero& hero,
                              WalkSide side);
