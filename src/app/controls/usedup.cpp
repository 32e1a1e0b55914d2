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

// How much of each; a hero is one.
std::map<int64_t, int64_t> Held(const char* goods) {
    std::map<int64_t, int64_t> held;
    for (const RecordPtr& record : AllRecords(goods)) {
        const Datum* stack = record->Find("stack");
        held[record->dataId()] = stack ? stack->Whole() : 1;
    }
    return held;
}

// The same for a request that doesn't say what it takes.
std::function<bool()> IsTaken(const char* goods) {
    return [goods, before = Held(goods)]() mutable {
        const std::map<int64_t, int64_t> now = Held(goods);
        return std::ranges::any_of(std::exchange(before, now), [&](const auto& former) {
            const auto same = now.find(former.first);
            return same == now.end() || same->second < former.second;
        });
    };
}

std::function<bool()> IsTold(const char* records) {
    static const std::set<std::string_view> goods{"item", "hero", "heroSoul"};
    if (goods.contains(records)) return IsTaken(records);
    return [records, before = LastChange(records)] { return LastChange(records) != before; };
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
    for (const char* records : OfThisFrame().records) signs.push_back(IsTold(records));
    if (signs.empty()) return nullptr;
    return [signs]() mutable {
        std::erase_if(signs, [](const auto& isHeard) { return isHeard(); });
        return signs.empty();
    };
}
