#include "app/controls/usedup.h"

#include "app/controls/recordwait.h"
#include "base/clock.h"
#include "engine/engine.h"
#include "rules/economy/costmgr.h"

namespace {

using News = std::function<bool()>;
struct {
    uint64_t frame = 0;
    std::vector<News> news;
} uses;

void Add(News news) {
    const uint64_t frame = engine::TheEngine().FrameCount();
    if (std::exchange(uses.frame, frame) != frame) uses.news.clear();
    uses.news.push_back(std::move(news));
}

double Held(const Cost& price) { return CostMgr::CheckCost(price.type, price.param, 0).owned; }

const bool notesPrices = (CostMgr::tellAgreed =
                              [](const Cost& price) {
                                  Add([price, before = Held(price)] { return Held(price) != before; });
                              },
                          true);

}  // namespace

void ExpectRecordChange(const char* records) { Add(ChangedSinceNow(records)); }

std::function<bool()> ExpectedChangeCheck() {
    if (uses.news.empty() || uses.frame != engine::TheEngine().FrameCount()) return nullptr;
    return [news = uses.news, end = 0.0]() mutable {
        constexpr double patience = 1;
        const double now = base::TheClock().Monotonic();
        if (end == 0) end = now + patience;
        std::erase_if(news, [](const News& hasCome) { return hasCome(); });
        return news.empty() || now > end;
    };
}
