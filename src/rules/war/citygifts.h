// Silver that a lord gives to the public buildings of his country's cities.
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
    // Each gift adds to the rest; he goes on giving until it has grown this long.
    static bool IsResting() {
        return RestEnd() - ServerTime() >= LogicGlobalDef.Int("War_Citybuild_MaxColdTime");
    }
    static bool CanGive(int64_t keeps = 0) {  // silver that he needs himself
        Cost price = Price();
        price.value += static_cast<double>(keeps);
        return !IsResting() && CostMgr::CanPay({price}, false);
    }
};
