// The arena's stage: the leading players between runs, and during a run the heroes of both sides, who walk
// in.
#pragma once
#include "app/views/combat/herowalk.h"
#include "engine/richtext.h"
#include "engine/text.h"
#include "packages/mvc/scope.h"

class ArenaStage {
  public:
    explicit ArenaStage(Scope& view) : lyTeam_(view, "lyTeam"), ndTopPlayer_(view, "ndTopPlayer") {}

    void ShowFight(const std::vector<WalkingHero>& enemies);  // each opponent's walk in once
    void ShowLeaders();

  private:
    struct HeroPlace : Scope {
        Members<engine::Node> star{*this, "star"};
        Member<engine::Text> lbLevel{*this, "lbLevel"};
    };
    struct Side : Scope {
        Members<HeroPlace> ndHero{*this, "ndHero"};
    };
    struct Stand : Scope {
        Member<engine::Node> ndHero{*this, "ndHero"};
        Member<engine::RichText> lbScore{*this, "lbScore"};
        Member<engine::Text> lbName{*this, "lbName"};
    };
    void Clear();
    void WalkIn(Side& side, const std::vector<WalkingHero>& heroes, WalkSide where);

    Members<Side> lyTeam_;
    Members<Stand> ndTopPlayer_;
    std::vector<engine::NodePtr> figures_;
    std::vector<WalkingHero> enemies_;  // among them
};
