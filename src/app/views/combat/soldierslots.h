// The soldiers of a team in the slots of a layout: one card each, made once.
#pragma once
#include <functional>
#include <vector>

#include "app/views/soldier/uiteamsoldier.h"
#include "rules/records/records.h"

class SoldierSlots {
  public:
    SoldierSlots(const Members<engine::Node>& slots, float scale) : slots_(slots), scale_(scale) {}

    // Of the player's team; `full`: as if no soldier lacked. A tap on a card tells about its soldiers.
    void ShowTeam(const RecordPtr& team, bool full = false);
    void ShowTeamInfo(const script::Table& teamInfo, bool hidesHints = true);
    // For layouts that take the touches themselves: cards hear no taps, and this tells about the one at that
    // place.
    void LeaveTouches() { takesTouches_ = false; }
    bool TellAt(engine::Vec2 world);

    engine::NodePtr CardAt(int slot) const;  // that takes the tap

    void CheckSoldierAnimation();  // the first that lacks soldiers blinks
    void StopSoldierAnimation();

  private:
    UITeamSoldier& Card(int slot);
    void HideAll();
    void BindHint(int slot, std::vector<script::Value> arguments);

    const Members<engine::Node>& slots_;
    float scale_;
    std::map<int, std::shared_ptr<UITeamSoldier>> cards_;
    std::map<int, std::function<void()>> hints_;
    bool takesTouches_ = true;
};

double SoldiersPerSlot(const RecordPtr& hero);  // that the hero leads; 0 when unknown
