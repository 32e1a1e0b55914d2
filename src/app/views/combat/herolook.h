// A hero's picture in battle layouts: quality, head, stars, and marks where the layout has them.
#pragma once
#include "battle/hero.h"
#include "engine/image.h"
#include "engine/text.h"
#include "packages/mvc/scope.h"

struct HeroLook : Scope {
    Member<engine::Image> heroQuality{*this, "heroQuality"};
    Member<engine::Node> nodeIcon{*this, "nodeIcon"}, starPanel{*this, "starPanel"};
    Maybe<engine::Node> cha{*this, "cha"}, winIcon{*this, "winIcon"};  // its team is out; it won a round
    Maybe<engine::Text> labelName{*this, "labelName"};

    void Show(const battle::CombatHero* hero, bool isOut = false, bool hasWon = false);
    void ShowInfo(const script::Table& heroInfo);  // of a team's description

  private:
    void Draw(const script::Table& tmpl, double stars);
};
