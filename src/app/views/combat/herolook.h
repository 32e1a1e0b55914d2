// A hero's portrait in battle layouts: quality, head, stars, and optional marks.
#pragma once
#include "app/views/hero/heroparts.h"
#include "battle/hero.h"

struct HeroLook : Scope {
    // Marks for a defeated team and for a won round.
    Maybe<engine::Node> cha{*this, "cha"}, winIcon{*this, "winIcon"};

    void Show(const battle::CombatHero* hero, bool isOut = false, bool hasWon = false);
    void ShowInfo(const script::Table& heroInfo) const;  // `heroInfo` from a team's TeamInfo

  protected:
    virtual void ShowHead(const HeroFacts& hero) const { ShowHeroWithIcon(*this, hero); }
};
