#include "app/models/guide/guidelack.h"

#include "rules/economy/costmgr.h"
#include "rules/tables/config.h"

script::Table GuideLack::Source() {
    constexpr int64_t kind = 1000000;
    if (lack_ && CostMgr::CanPay({*lack_})) lack_.reset();
    return lack_ ? Config("guidesources", lack_->type * kind + lack_->param) : nullptr;
}
