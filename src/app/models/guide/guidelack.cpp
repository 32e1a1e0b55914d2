#include "app/models/guide/guidelack.h"

#include "app/controls/screenturn.h"
#include "rules/economy/costmgr.h"
#include "rules/tables/config.h"

script::Table GuideLack::Source() {
    constexpr int64_t kind = 1000000;
    // False in a fight: the hand leads the player out of it first.
    const bool isOutside = IsScreenFree(Turn::Feast);
    if (lack_ && isOutside && CostMgr::CanPay({*lack_})) lack_.reset();
    return lack_ ? Config("guidesources", lack_->type * kind + lack_->param) : nullptr;
}
