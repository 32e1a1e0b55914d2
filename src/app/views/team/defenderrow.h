// Shows a team that defends a castle in one row of a layout: its hero on "#nodeHero", and a card for each of
// its places on "#nodeSoldier_1" and so on.
#pragma once
#include "app/views/hero/uiherohead.h"
#include "app/views/soldier/uiteamsoldier.h"
#include "rules/world/raidreport.h"

class DefenderRow {
  public:
    explicit DefenderRow(Scope& view) : nodeHero_(view, "nodeHero"), nodeSoldier_(view, "nodeSoldier") {}

    void Build();  // call once, after the layout has been loaded
    // `hidesHints` hides the marks for possible actions.
    void Show(const Defender& defender, bool hidesHints = true);

  private:
    Member<engine::Node> nodeHero_;
    Members<engine::Node> nodeSoldier_;
    std::shared_ptr<UIHeroHead> head_;
    std::vector<std::shared_ptr<UITeamSoldier>> cards_;
};
