// Jewels in cities, which players with an army there can take. Some jewels are boxes, which several
// players can take.
#pragma once
#include "config/season.h"
#include "record/season.h"
#include "rules/clock/servertime.h"
#include "rules/war/campaignmapmgr.h"

inline bool CanTakeJewel(const record::cityjewel& jewel) {
    const config::cityjewel kind = War().GetWarJewelTmpl(jewel.tmplId());
    return kind && (jewel.leftTakeTimes() > 0 || kind.takeLimit() == -1) && IsInFuture(jewel.endTime());
}
inline bool IsOpenBox(const record::cityjewel& jewel) {
    return CanTakeJewel(jewel) && War().GetWarJewelTmpl(jewel.tmplId()).isbox() == 1;
}
