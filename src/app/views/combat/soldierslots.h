// The soldiers of a team in the slots of a layout: one card each, made once.
#pragma once
#include <functional>
#include <vector>

#include "app/views/hint/hintsoldier.h"
#include "app/views/soldier/uiteamsoldier.h"
#include "rules/records/records.h"

class SoldierSlots {
  public:
    SoldierSlots(const Members<engine::Node>& slots, float scale) : slots_(slots), scale_(scale) {}

    // Of the player's team. A tap on a card tells about its soldiers.
    struct Look {
        bool full = false;     // as if no soldier lacked
        bool fullBars = false;  // whatever the hero could lead; kinds that the player has lost don't show
        bool advises = false;  // what the player could do for them: marks, and the way to a rise
    };
    void ShowTeam(const RecordPtr& team, const Look& look);
    void ShowTeam(const RecordPtr& team) { ShowTeam(team, {}); }
    // With a hero the tooltips tell whether he suits the soldiers. `most`: how many he leads in each slot, 0 for full bars; else that
    // of the player's own team, if it is one.
    void ShowTeamInfo(const script::Table& teamInfo, bool hidesHints = true, const script::Value& hero = {},
                      std::optional<double> most = {});
    // For layouts that take the touches themselves: cards hear no taps, and this tells about the one at that
    // place.
    void LeaveTouches() { takesTouches_ = false; }
    bool TellAt(engine::Vec2 world);

    engine::NodePtr CardAt(int slot) const;  // that takes the tap

    void CheckSoldierAnimation();  // those that lack soldiers blink
    void CheckFirstAnimation();  // only the first of them
    void StopSoldierAnimation();

  private:
    UITeamSoldier& Card(int slot);
    void HideAll();
    void BindHint(int slot, const SoldierHint& hint);

    const Members<engine::Node>& slots_;
    float scale_;
    std::map<int, std::shared_ptr<UITeamSoldier>> cards_;
    std::map<int, std::function<void()>> hints_;
    bool takesTouches_ = true;
};
