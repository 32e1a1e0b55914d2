#include "app/models/guide/guidelack.h"

#include "app/controls/screenturn.h"
#include "rules/economy/costmgr.h"
#include "rules/tables/config.h"

script::Table GuideLack::GuideToSource() {
    constexpr int64_t kind = 1000000;
    // False during a fight. What the player lacked is then remembered, even if they can pay by now, because
    // the guide must first lead them out of the fight.
    const bool isOutside = IsScreenFree(ScreenPriority::Celebration);
    if (lack_ && isOutside && CostMgr::CanPay({*lack_})) lack_.reset();
    return lack_ ? Config("guidesources", lack_->type * kind + lack_->param) : nullptr;
}
