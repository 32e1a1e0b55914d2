#include "app/controls/usedup.h"

#include "engine/engine.h"
#include "rules/economy/costmgr.h"
#include "rules/economy/droptypes.h"
#include "rules/records/playerdatamgr.h"

namespace {

struct Uses {
    std::vector<Cost> prices;
    std::vector<const char*> records;
};
struct {
    uint64_t frame = 0;
    Uses uses;
} now;

Uses& OfThisFrame() {
    if (std::exchange(now.frame, engine::TheEngine().FrameCount()) != engine::TheEngine().FrameCount())
        now.uses = {};
    return now.uses;
}

const bool notesPrices =
    (CostMgr::tellAgreed = [](const Cost& price) { OfThisFrame().prices.push_back(price); }, true);

uint64_t LastChange(const char* records) { return GetManager<PlayerDataMgr>().ChangedAt(records); }

// Late news of earlier gains don't count, so he must have less for a moment. Who wins more than he pays never has: a server that tells
// of it before its reply has told of this, too.
std::function<bool()> IsPaid(const Cost& price) {
    static bool tellsLater = false;
    const auto held = [price] { return CostMgr::CheckCost(price.type, price.param, 0).owned; };
    const char* purse = price.type == DROP_TYPE::Item ? "item" : "player";
    return [held, purse, most = held(), before = LastChange(purse), isReply = true]() mutable {
        const double now = held();
        most = std::max(most, now);
        const bool hasLess = now < most, cameBefore = std::exchange(isReply, false);
        tellsLater = tellsLater || (hasLess && !cameBefore);
        return hasLess || (cameBefore && !tellsLater && LastChange(purse) != before);
    };
}

}  // namespace

void UsesUp(const char* records) { OfThisFrame().records.push_back(records); }

std::function<void()> StillUses(std::function<void()> agreed) {
    if (!agreed) return agreed;
    return [uses = OfThisFrame(), agreed = std::move(agreed)] {
        OfThisFrame() = uses;
        agreed();
    };
}

std::function<bool()> HasHeardOfUse() {
    std::vector<std::function<bool()>> signs;
    for (const Cost& price : OfThisFrame().prices) signs.push_back(IsPaid(price));
    for (const char* records : OfThisFrame().records)
        signs.push_back([records, before = LastChange(records)] { return LastChange(records) != before; });
    if (signs.empty()) return nullptr;
    return [signs]() mutable {
        std::erase_if(signs, [](const auto& isHeard) { return isHeard(); });
        return signs.empty();
    };
}
