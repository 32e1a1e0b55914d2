// The arena's stage. Shows the leading players between runs. During a run the heroes of both sides walk in.
#pragma once
#include "app/views/combat/herowalk.h"
#include "engine/richtext.h"
#include "engine/text.h"
#include "packages/mvc/scope.h"

class ArenaStage {
  public:
    explicit ArenaStage(Scope& view) : lyTeam_(view, "lyTeam"), ndTopPlayer_(view, "ndTopPlayer") {}

    void ShowBothTeams(
        const std::vector<WalkingHero>& enemies);  // heroes walk in only when the opponent changes
    void ShowTopPlayers();

  private:
    struct HeroPlace : Scope {
        Members<engine::Node> star{*this, "star"};
        Member<engine::Text> lbLevel{*this, "lbLevel"};
    };
    struct Side : Scope {
        Members<HeroPlace> ndHero{*this, "ndHero"};
    };
    struct LeaderPlace : Scope {
        Member<engine::Node> ndHero{*this, "ndHero"};
        Member<engine::RichText> lbScore{*this, "lbScore"};
        Member<engine::Text> lbName{*this, "lbName"};
    };
    void Clear();
    void WalkIn(Side& side, const std::vector<WalkingHero>& heroes, WalkSide where);

    Members<Side> lyTeam_;
    Members<LeaderPlace> ndTopPlayer_;
    std::vector<engine::NodePtr> figures_;
    std::vector<WalkingHero> enemies_;  // the enemies among `figures_`
};
