// Jewels in cities, which players with an army there can take. Some jewels are boxes, which several
// players can take.
#pragma once
#include "rules/clock/servertime.h"
#include "rules/war/campaignmapmgr.h"

inline bool CanTakeJewel(const Record& jewel) {
    const script::Table kind = War().GetWarJewelTmpl(jewel.Int("tmplId"));
    return kind && (jewel.Int("leftTakeTimes") > 0 || kind.Int("takeLimit") == -1) &&
           IsInFuture(jewel.Int("endTime"));
}
inline bool IsOpenBox(const Record& jewel) {
    return CanTakeJewel(jewel) && War().GetWarJewelTmpl(jewel.Int("tmplId")).Int("isbox") == 1;
}
