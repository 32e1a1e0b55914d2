// A hero's picture in battle layouts: quality, head, stars, and marks where the layout has them.
#pragma once
#include "app/views/hero/heroparts.h"
#include "battle/hero.h"

struct HeroLook : Scope {
    Maybe<engine::Node> cha{*this, "cha"}, winIcon{*this, "winIcon"};  // its team is out; it won a round

    void Show(const battle::CombatHero* hero, bool isOut = false, bool hasWon = false);
    void ShowInfo(const script::Table& heroInfo) const;  // of a team's description

  protected:
    virtual void ShowHead(const HeroFacts& hero) const { ShowHeroHead(*this, hero); }
};
