// Silver that a lord donates to public buildings in the cities of their country.
#pragma once
#include <cmath>

#include "record/season.h"
#include "rules/clock/servertime.h"
#include "rules/economy/costmgr.h"
#include "rules/economy/currencytypes.h"
#include "rules/economy/droptypes.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"

struct CityDonations {
    static Cost Price() {
        return {DROP_TYPE::Currency, CURRENCY_TYPE::Silver,
                LogicGlobalDef.Number("War_Upgradebuild_CostSilver")};
    }
    static int64_t CooldownEnd() {
        const auto joiner = War().Joiner();
        return joiner ? joiner->buildColdTime() : 0;
    }
    // True if the player can't donate at the moment. Each donation extends the cooldown, and the player
    // can go on donating until it reaches its maximum.
    static bool IsCoolingDown() {
        return IsInFuture(CooldownEnd() - LogicGlobalDef.Int("War_Citybuild_MaxColdTime") + 1);
    }
    static double PriceToEndCooldown() {  // in gold
        return std::ceil(static_cast<double>(std::max<int64_t>(0, CooldownEnd() - ServerTime())) /
                         LogicGlobalDef.Number("War_Upgradebuild_ClearColdtime"));
    }
    // `reservedSilver` is silver that the player needs for something else.
    static bool CanDonate(int64_t reservedSilver = 0) {
        Cost price = Price();
        price.value += static_cast<double>(reservedSilver);
        return !IsCoolingDown() && CostMgr::CanPay({price});
    }
};
