// Silver that a lord donates to public buildings in the cities of their country.
#pragma once
#include "rules/clock/servertime.h"
#include "rules/economy/costmgr.h"
#include "rules/economy/currencytypes.h"
#include "rules/economy/droptypes.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"

struct CityGifts {
    static Cost Price() {
        return {DROP_TYPE::Currency, CURRENCY_TYPE::Silver,
                LogicGlobalDef.Number("War_Upgradebuild_CostSilver")};
    }
    static int64_t RestEnd() {
        const RecordPtr joiner = War().Joiner();
        return joiner ? joiner->Int("buildColdTime") : 0;
    }
    // Each donation extends the cooldown. The player can go on donating until it reaches its maximum.
    static bool IsResting() {
        return RestEnd() - ServerTime() >= LogicGlobalDef.Int("War_Citybuild_MaxColdTime");
    }
    static bool CanGive(int64_t keeps = 0) {  // `keeps` is silver that the player needs for something else
        Cost price = Price();
        price.value += static_cast<double>(keeps);
        return !IsResting() && CostMgr::CanPay({price}, false);
    }
};
