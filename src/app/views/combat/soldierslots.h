// Shows a team's soldiers in the slots of a layout. Cards are created once and reused.
#pragma once
#include <functional>
#include <vector>

#include "app/views/hint/hintsoldier.h"
#include "app/views/soldier/uiteamsoldier.h"
#include "record/names/army.h"
#include "rules/records/records.h"

class SoldierSlots {
  public:
    SoldierSlots(const Members<engine::Node>& slots, float scale) : slots_(slots), scale_(scale) {}

    struct Look {
        bool full = false;  // shows all stacks at full strength
        // Full bars regardless of the hero's capacity. Hides soldier types that the player no longer has.
        bool fullBars = false;
        bool advises = false;  // shows marks for possible improvements, and a link to the upgrade
    };
    // Shows one of the player's teams. A tap on a card shows the soldiers' tooltip.
    void ShowTeam(const PtrTo<record::team>& team, const Look& look);
    void ShowTeam(const PtrTo<record::team>& team) { ShowTeam(team, {}); }
    // Shows any team from its TeamInfo. With `hero` the tooltips show whether the hero suits the soldiers.
    // `most`: capacity per slot, 0 for full bars; by default that of the team's hero if it is the player's
    // team.
    void ShowTeamInfo(const script::Table& teamInfo, bool hidesHints = true, const script::Value& hero = {},
                      std::optional<double> most = {});
    // For screens that handle touches themselves: cards ignore taps, and ShowHintAt
    // shows the tooltip of the card at that position.
    void IgnoreTouches() { takesTouches_ = false; }
    bool ShowHintAt(engine::Vec2 world);

    engine::NodePtr CardAt(int slot) const;  // the card's touch area

    void CheckSoldierAnimation();  // cards with missing soldiers blink
    void CheckFirstAnimation();  // only the first one with missing soldiers blinks
    void StopSoldierAnimation();

  private:
    UITeamSoldier& FindOrAddCard(int slot);
    void HideAll();
    void BindHint(int slot, const SoldierHint& hint);

    const Members<engine::Node>& slots_;
    float scale_;
    std::map<int, std::shared_ptr<UITeamSoldier>> cards_;
    std::map<int, std::function<void()>> hints_;
    bool takesTouches_ = true;
};
