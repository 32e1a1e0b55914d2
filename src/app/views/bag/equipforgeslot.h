// A slot of the forge: forging, finished, empty, or not bought yet.
#pragma once
#include <functional>

#include "engine/button.h"
#include "engine/skeleton.h"
#include "packages/mvc/viewbase.h"
#include "record/names/goods.h"
#include "rules/records/records.h"

class ForgeSlot : public Scope {
  public:
    // `asked` gets the id of the piece when the player collects it or pays to finish it, and 0 if the server
    // refuses that.
    void Setup(int64_t number, std::function<void(int64_t piece)> asked);
    void Show(bool open, const PtrTo<record::equip>& piece);  // `piece`: null for an empty slot
    void SetGoldenButton(bool isNext);  // only the first free slot has a golden button
    void HighlightMakeButton();  // does nothing unless the slot is empty

  private:
    void ShowForgingProgress();
    void ShowPrice(int64_t secondsLeft);
    void ShowOpeningPrice();
    template <class Request>
    void SendRequest();
    void BuySlot();

    Member<engine::Node> ndForging{*this, "ndForging"}, ndEmpty{*this, "ndEmpty"},
        ndFinished{*this, "ndFinished"}, ndLocked{*this, "ndLocked"};
    Member<engine::Node> ndForge{*this, "ndForge"}, ndSpeedGold{*this, "ndSpeedGold"},
        lbFree{*this, "lbFree"}, ndSpeedIcon{*this, "ndSpeedIcon"}, ndOpenIcon{*this, "ndOpenIcon"};
    Member<engine::Text> lbTime{*this, "lbTime"}, lbSpeedGold{*this, "lbSpeedGold"},
        lbOpenGold{*this, "lbOpenGold"};
    Member<engine::Button> btSpeed{*this, "btSpeed"}, btMake{*this, "btMake"}, btGet{*this, "btGet"},
        btOpen{*this, "btOpen"};

    std::function<void(int64_t)> onRequest_;
    PtrTo<record::equip> piece_;
    std::shared_ptr<engine::Skeleton> light_;
};
