// Fills the parts of a layout that describe a hero. The parts are found by the names that the layouts use.
#pragma once
#include "config/heroes.h"
#include "packages/mvc/scope.h"

struct HeroFacts {
    config::hero tmpl;
    int64_t level = 1, star = 0;
};
HeroFacts HeroFactsOf(const script::Value& hero);  // `hero`: a "hero" record or {tmplId, level, star}

// Fills the name, level, stars, type and quality, as far as the layout has them.
void ShowHeroDetails(const Scope& layout, const HeroFacts& hero);
void ShowHeroStars(const Scope& layout, int64_t star);  // as a number or as a row of stars
// Shows the hero's head as on the cards of fights, with name, level, stars and quality.
void ShowHeroWithIcon(const Scope& layout, const HeroFacts& hero);

// Shows the large portrait, clipped by `stencil`. A holder with the new design (UsesNewDesign) plays another
// animation.
void ShowCutPortrait(engine::Node& holder, const config::hero& tmpl, const std::string& stencil);
// Shows the clipped portrait and the hero's details (ShowHeroDetails). Hides the marks that only cards use.
void ShowHeroWithPortrait(const Scope& layout, engine::Node& icon, const HeroFacts& hero);
// Returns the picture that clips a portrait. It is round for heroes of the best quality in a holder with the
// new design.
std::string PortraitStencil(const engine::Node& holder, int64_t quality);
void ClearCutPortrait(engine::Node& holder);
