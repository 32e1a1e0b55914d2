#include "app/controls/usedup.h"

#include "app/controls/recordwait.h"
#include "base/clock.h"
#include "engine/engine.h"
#include "rules/economy/costmgr.h"

namespace {

using ChangeTest = Kept<bool()>;
struct {
    uint64_t frame = 0;
    std::vector<ChangeTest> pending;
} uses;

void Add(ChangeTest pending) {
    const uint64_t frame = engine::TheEngine().FrameCount();
    if (std::exchange(uses.frame, frame) != frame) uses.pending.clear();
    uses.pending.push_back(std::move(pending));
}

double OwnedAmount(const Cost& price) { return CostMgr::CheckCost(price.type, price.param, 0).owned; }

}  // namespace

void ExpectRecordChange(const char* records) { Add(ChangedSinceNow(records)); }
void ExpectPayment(const Cost& price) {
    Add([price, before = OwnedAmount(price)] { return OwnedAmount(price) != before; });
}

Kept<bool()> MakeExpectedChangeCheck() {
    if (uses.pending.empty() || uses.frame != engine::TheEngine().FrameCount()) return nullptr;
    return [pending = uses.pending, end = 0.0]() mutable {
        constexpr double patience = 1;
        const double now = base::TheClock().MonotonicTime();
        if (end == 0) end = now + patience;
        std::erase_if(pending, [](const ChangeTest& hasCome) { return hasCome(); });
        return pending.empty() || now > end;
    };
}
