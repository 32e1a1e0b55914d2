// One troop of a team, as battles, raids and the wall show it. Pages that edit teams use another card.
#pragma once
#include "app/views/soldier/troopcard.h"
#include "engine/timeline.h"
#include "packages/mvc/viewbase.h"

class UITeamSoldier : public ViewBase {
  public:
    using Options = TroopCard::Options;
    void Update(const script::Value& slot, double capacity, const Options& options = {}) {
        card_.Update(slot, capacity, options);
    }

    bool CheckNotFullAnimation();  // blinks while soldiers are missing
    void PlayAnimation();
    void StopAnimation();
    engine::Widget& GetTouchNode() const { return card_.TouchNode(); }
    const script::Methods* ScriptMethods() const override;  // scripts pass the options as separate arguments

  private:
    TroopCard card_{*this};
};

std::shared_ptr<UITeamSoldier> AddTeamSoldier(engine::Node& parent, float scale = 1);
