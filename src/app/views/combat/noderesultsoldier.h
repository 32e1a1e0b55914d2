// Losses of the two teams with the same position in their armies.
#pragma once
#include <optional>

#include "app/views/combat/teamlosses.h"
#include "battle/team.h"
#include "packages/mvc/viewbase.h"

class NodeResultSoldier final : public ViewBase {
  public:
    struct Round {
        const battle::CombatTeam *attacker, *defender;  // either may be missing
        std::optional<bool> isAttacker;  // side of the player's team, if any
        double protectRate = 0, protect = 0;
        int result = 0;  // 1: attacker won, 2: defender won, 3: time ran out, 0: not shown
    };
    void Show(const Round& round);

  private:
    struct SavedSoldiers : Scope {
        Member<engine::Node> ndIcon{*this, "ndIcon"};
        Member<engine::Text> lbAmt{*this, "lbAmt"};
        Members<engine::Node> grade{*this, "grade"};
        Maybe<engine::Node> notShow{*this, "notShow"};  // contains all parts of the cell
    };
    Members<TeamLosses> nodeTeam{*this, "nodeTeam"};
    Members<engine::Node> batresult{*this, "batresult"};
    Maybe<engine::Node> ndResult{*this, "ndResult"};  // parent of `batresult`
    Members<SavedSoldiers> churchSoldier{*this, "churchSoldier"};
    Member<engine::Node> nodeChurch{*this, "nodeChurch"};
    Member<engine::Text> labelChurch{*this, "labelChurch"};

    void ShowSavedSoldiers(const battle::CombatTeam& team, const Round& round);
};
