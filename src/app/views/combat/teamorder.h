// The own teams of a fight of several, from above in the order in which they fight; a finger changes it.
#pragma once
#include "app/views/combat/soldierslots.h"
#include "app/views/hero/uiherohead.h"
#include "engine/button.h"

// A hero with the soldiers, in one line.
struct TeamLine : Scope {
    Member<engine::Node> ndHeroIcon{*this, "ndHeroIcon"};
    Maybe<engine::Node> imgHeroQuality{*this, "imgHeroQuality"},
        btAdd{*this, "btAdd"};  // parts instead of a card
    Members<engine::Node> nodeSoldier{*this, "nodeSoldier"};
    SoldierSlots soldiers{nodeSoldier, 0.47f};

    void ShowHero(const script::Value& hero);
    void ShowTeamInfo(const script::Table& team, bool hidesHints = true);

  private:
    std::shared_ptr<UIHeroHead> hero_;
};

struct OwnSlot : Scope {
    Members<TeamLine> teamNode{*this, "teamNode"};
    Members<engine::Node> ndHaveTeam{*this, "ndHaveTeam"}, lyDisableReason{*this, "lyDisableReason"},
        btDelType{*this, "btDelType"};
    Member<engine::Node> imgSel{*this, "imgSel"};
    Maybe<engine::Node> ndDisable{*this, "ndDisable"};
    Maybe<engine::Button> btDel{*this, "btDel"};
};

class TeamOrder {
  public:
    enum class Drag { UpAndDown, Freely };  // freely: a tap does nothing
    TeamOrder(const Members<OwnSlot>& slots, Drag drag) : slots_(slots), drag_(drag) {}
    // Touches arrive on this layer, which lies below the slots.
    void Start(engine::Node& touchLayer);

    int Count() const { return static_cast<int>(order_.size()); }
    OwnSlot& Slot(int place) const { return *order_[static_cast<size_t>(place)]; }  // from 0
    std::vector<int64_t> teams;  // record ids by place; 0: none

    std::function<void(int from, int to)> onSwap;  // two places have changed their teams
    std::function<void()> onChange;                // the finger has left a team
    std::function<void(int place)> onEmptyTap;

  private:
    int PlaceAt(engine::Vec2 world) const;  // -1: none
    void Moved(engine::Vec2 world);
    void Ended(engine::Vec2 world);
    void Lost();
    void Highlight(int place);
    void Settle();

    const Members<OwnSlot>& slots_;
    const Drag drag_;
    std::vector<OwnSlot*> order_;
    std::vector<engine::Vec2> places_;
    int dragged_ = -1, tapped_ = -1;
    engine::Vec2 from_;
    bool hasLeft_ = false;  // the team under the finger its place
};
