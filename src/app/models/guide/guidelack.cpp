#include "app/models/guide/guidelack.h"

#include "app/controls/screenturn.h"
#include "rules/economy/costmgr.h"
#include "rules/tables/config.h"

script::Table GuideLack::Source() {
    constexpr int64_t kind = 1000000;
    // During a fight this is false, so the lack isn't forgotten yet, even if the player can pay by now: the
    // hand has to lead the player out of the fight first.
    const bool isOutside = IsScreenFree(ScreenPriority::Celebration);
    if (lack_ && isOutside && CostMgr::CanPay({*lack_})) lack_.reset();
    return lack_ ? Config("guidesources", lack_->type * kind + lack_->param) : nullptr;
}
