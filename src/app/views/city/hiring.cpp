#include "app/views/city/hiring.h"

#include "app/controls/askserver.h"
#include "app/controls/feedback.h"
#include "app/controls/recordwait.h"
#include "app/models/askforpayment.h"
#include "app/views/base/features.h"
#include "app/views/base/purchase.h"
#include "config/city.h"
#include "engine/engine.h"
#include "message/city.h"
#include "record/player.h"
#include "rules/city/citymgr.h"
#include "rules/economy/activitymgr.h"

namespace {
bool NeedsMonthlyCard(const config::hireoffer& offer) {
    return offer.vip() && !Activities().HaveMonthlyCard();
}
}  // namespace

config::hireoffer FindHireOffer(Queue queue) {
    const config::hireoffer offer =
        queue == Queue::Build ? City().GetBuyWorkerTmpl() : City().GetBuyTrainerTmpl();
    // An offer without a price is only valid if the player needs the monthly card for it.
    return offer && (NeedsMonthlyCard(offer) || !ReadCosts(offer).empty()) ? offer : nullptr;
}

void AskToHire(engine::Node& owner, Queue queue, const HireWords& words, Kept<void()> hired,
               Kept<void()> refused) {
    const config::hireoffer offer = FindHireOffer(queue);
    if (!offer) return;
    if (!words.card.empty() && NeedsMonthlyCard(offer)) {
        Confirm({.text = words.card,
                 .ok = [] { OpenFeature("activity.uiactivitymain", "card"); },
                 .cancel = std::move(refused),
                 .okTitle = "购买",
                 .cancelTitle = "不购买月卡"});
        return;
    }
    CostList costs = ReadCosts(offer);
    if (costs.empty()) return;
    AlertBuy(words.price, costs[0].param, costs[0].value,
             owner.WeakCallback([costs, queue, hired = std::move(hired)] {
                 if (!AskForPayment(costs)) return;
                 const bool builds = queue == Queue::Build;
                 const auto count = [builds] { return PlayerRecord()->Int(builds ? "worker" : "trainer"); };
                 AskServer(builds ? TqrNetMsg(request::Home_BuyWorker{}) : request::Home_BuyTrainer{},
                           [hired, count, former = count()] {
                               AwaitRecords([count, former] { return count() > former; }, hired,
                                            WaitMode::PlayerWaits);
                           });
             }));
}
