// What layouts show of a hero, by the names that artists give it.
#pragma once
#include "packages/mvc/scope.h"

struct HeroFacts {
    script::Table tmpl;
    int64_t level = 1, star = 0;
};
HeroFacts FactsOf(const script::Value& hero);  // a "hero" record, or {tmplId, level, star}

// Fills the name, level, stars, type and quality, those of them that the layout has.
void ShowHeroParts(const Scope& layout, const HeroFacts& hero);
void ShowHeroStars(const Scope& layout, int64_t star);  // a number, or a row of marks
// His head as cards of fights show it, and the rest of him.
void ShowHeroHead(const Scope& layout, const HeroFacts& hero);

// The large portrait, cut by a shape. A holder marked as new has another animation.
void ShowCutPortrait(engine::Node& holder, const script::Table& tmpl, const std::string& stencil);
// With the rest of him, and without the marks of a card.
void ShowHeroPlate(const Scope& layout, engine::Node& icon, const HeroFacts& hero);
std::string PortraitStencil(const engine::Node& holder,
                            int64_t quality);  // one marked as new is round for the best
void ClearCutPortrait(engine::Node& holder);
