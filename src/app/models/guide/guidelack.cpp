#include "app/models/guide/guidelack.h"

#include "rules/army/teammgr.h"
#include "rules/economy/costmgr.h"
#include "rules/economy/droptypes.h"
#include "rules/tables/config.h"

namespace {

bool IsThere(const Cost& cost) {
    return cost.type == DROP_TYPE::Soldier ? Teams().IsAnyHalfFull() : CostMgr::CanPay({cost});
}

}  // namespace

script::Table GuideLack::Source() {
    constexpr int64_t kind = 1000000;
    if (lack_ && IsThere(*lack_)) lack_.reset();
    return lack_ ? Config("guidesources", lack_->type * kind + lack_->param) : nullptr;
}
