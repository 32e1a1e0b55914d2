// The queue of a side's teams that are still fighting, starting with the front one. When the order changes,
// the portraits move to their new positions.
#pragma once
#include <vector>

#include "app/views/combat/herolook.h"
#include "battle/army.h"
#include "battle/combatenum.h"

struct TeamQueue : Scope {
    struct Head : HeroLook {
        const battle::CombatTeam* team = nullptr;
        int slot = -1;
    };
    Members<Head> nodeHead{*this, "nodeHead"};

    void Show(const battle::CombatArmy& army, battle::RULES rules);  // without animation
    void Rearrange(const battle::CombatArmy& army, battle::RULES rules);
    static constexpr double seconds = 0.75;

  private:
    struct Place {
        engine::Vec2 position;
        float scale;
    };
    void StorePlaces();
    void Fill(Head& head, const battle::CombatTeam& team) const;
    void Move(Head& head, const battle::CombatTeam* to, int slot);

    std::vector<Place> slots_;  // positions from the layout
    std::vector<Head*> order_;
    battle::RULES rules_{};
};
