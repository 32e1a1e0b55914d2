// A player's level and the progress towards the next level.
#pragma once
#include "app/controls/binding.h"
#include "engine/loadingbar.h"
#include "rules/economy/playermgr.h"

struct PlayerLevel {
    explicit PlayerLevel(Scope& scope)
        : lbLevel{scope, "lbLevel"}, lbExp{scope, "lbExp"}, barExp{scope, "barExp"} {}
    Member<engine::Text> lbLevel, lbExp;
    Member<engine::LoadingBar> barExp;

    void Show(int64_t level, int64_t exp) const {
        SetLocalString(*lbLevel, level);
        const script::Value most = GetManager<PlayerMgr>().GetLevelMaxExp(level);
        if (most.IsNil()) {  // the highest level
            barExp->SetPercent(100);
            SetLocalString(*lbExp, "-", "-");
            return;
        }
        const double share = 100 * static_cast<double>(exp) / std::max(1.0, most.Number());
        barExp->SetPercent(static_cast<float>(std::clamp(share, 0.0, 100.0)));
        SetLocalString(*lbExp, exp, most);
    }
};
