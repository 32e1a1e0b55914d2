// A layer of the abyss with its guards. In the next layer to fight, the player's heroes stand opposite the
// guards.
#pragma once
#include "engine/button.h"
#include "engine/text.h"
#include "packages/mvc/viewbase.h"
#include "rules/army/battlefields.h"
#include "rules/war/abyssmgr.h"

class UIAbyssLayerNode final : public ViewBase {
  public:
    void onUpdate(const AbyssMgr::Layer& layer);

  private:
    struct Side : Scope {
        Members<engine::Node> ndHero{*this, "ndHero"};
    };
    void ShowRewards(const AbyssMgr::Layer& layer);
    void ShowOwnHeroes();
    void ShowGuards(const AbyssMgr::Layer& layer);

    Member<engine::Node> ndPassed{*this, "ndPassed"}, ndVs{*this, "ndVs"}, lyDark{*this, "lyDark"};
    Member<engine::Text> lbLayer{*this, "lbLayer"}, lbTeam{*this, "lbTeam"};
    Members<engine::Node> ndRewardIcon{*this, "ndRewardIcon"};
    Members<engine::Text> lbReward{*this, "lbReward"};
    Member<engine::Button> btHint{*this, "btHint"}, btChallenge{*this, "btChallenge"};
    Members<Side> lyTeam{*this, "lyTeam"};

    std::vector<engine::NodePtr> figures;
    TeamInfoList guards;
};
