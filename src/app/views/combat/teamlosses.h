// What a team lost in its fight: its hero, then every stack that lost soldiers.
#pragma once
#include "app/views/combat/herolook.h"
#include "rules/army/losses.h"

struct TeamLosses : HeroLook {
    void Show(const battle::CombatTeam* team);

  private:
    struct Cell : Scope {
        Member<engine::Node> nodeIcon{*this, "nodeIcon"}, soldierStar{*this, "soldierStar"};
        Member<engine::Text> labelCount{*this, "labelCount"}, soldierLevel{*this, "soldierLevel"};
        // An artist's cells may stay when nothing was lost, and lose what they hold.
        Maybe<engine::Node> panelCount{*this, "panelCount"}, imgStar{*this, "imgStar"},
            nodeShow{*this, "nodeShow"}, notShow{*this, "notShow"};
        Maybe<engine::Text> lbSubLevel{*this, "lbSubLevel"};
        Members<engine::Node> grade{*this, "grade"};
        void SetUsed(bool used);
    };
    Members<Cell> nodeSoldier{*this, "nodeSoldier"};
    Member<engine::Node> lyHero{*this, "lyHero"};
    Maybe<engine::Text> lbNoLoss{*this, "lbNoLoss"};
};

std::string HeadOf(const battle::CombatSoldier& soldier);  // its picture
