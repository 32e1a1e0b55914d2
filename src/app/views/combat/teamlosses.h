// A team's losses in its fight: the hero and all stacks with losses.
#pragma once
#include "app/views/combat/herolook.h"
#include "rules/army/losses.h"

struct TeamLosses : HeroLook {
    void Show(const battle::CombatTeam* team);

  private:
    struct Cell : Scope {
        Member<engine::Node> nodeIcon{*this, "nodeIcon"}, soldierStar{*this, "soldierStar"};
        Member<engine::Text> labelCount{*this, "labelCount"}, soldierLevel{*this, "soldierLevel"};
        // Custom layouts may keep the cell of a stack without losses and hide these parts instead.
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

std::string HeadIconOf(const battle::CombatSoldier& soldier);  // icon name
