#include "app/models/channel/pendingpayments.h"

#include "app/controls/askserver.h"
#include "app/models/channel/channelmanager.h"
#include "app/models/channel/platparam.h"
#include "app/models/login/savedlogin.h"
#include "engine/engine.h"
#include "engine/http.h"
#include "message/activity.h"
#include "record/activity.h"
#include "rules/clock/servertime.h"
#include "rules/records/records.h"

using engine::TheEngine;

namespace {

std::string KeyPrefix() { return base::Format("doubtfulPayment%d_", PlayerId()); }
std::string PaymentDoubtKey(int64_t dataId) { return KeyPrefix() + std::to_string(dataId); }

// What this device knows about a payment, in the order in which payments are confirmed. It knows nothing
// about a purchase on another device, which might never have been paid.
enum class PaymentState { Paid, InDoubt, Nothing };

PaymentState PaymentStateOf(const PtrTo<record::temppay>& payment) {
    const std::string doubt = GetLoginParam(PaymentDoubtKey(payment->dataId()));
    return doubt.empty() ? PaymentState::Nothing : doubt == "0" ? PaymentState::Paid : PaymentState::InDoubt;
}

// Returns the payments that aren't complete. Paid ones come first, the oldest one first. Of those in doubt
// the most expensive one comes first, since the money paid for it could also be accepted for a cheaper one.
// At the same price the newer one comes first, since the player may have abandoned the older one in the
// store.
PtrsTo<record::temppay> UnfinishedPayments() {
    auto open = AllRecords<record::temppay>({.complete = 0});
    std::ranges::sort(open, {}, [](const auto& payment) {
        const PaymentState known = PaymentStateOf(payment);
        const int64_t id = payment->dataId(), money = payment->money();
        return known == PaymentState::InDoubt ? std::tuple(known, -money, -id)
                                              : std::tuple(known, int64_t{0}, id);
    });
    return open;
}

// Deletes what the device has saved about payments that are complete or that the server has dropped.
void DeleteClosedPayments(const PtrsTo<record::temppay>& open) {
    LoginParams gone;
    for (const auto& [key, doubt] : ReadSavedLogin())
        if (key.starts_with(KeyPrefix())) gone[key] = {};
    for (const auto& payment : open) gone.erase(PaymentDoubtKey(payment->dataId()));
    if (!gone.empty()) SetLoginParams(gone);
}

}  // namespace

void PendingPayments::SavePaymentDoubt(int64_t dataId, bool isInDoubt) {
    SetLoginParams({{PaymentDoubtKey(dataId), base::KeyValue{isInDoubt ? "1" : "0", true}}});
    if (isInDoubt) head_ = 0;  // makes Refresh confirm at once, even if the first payment is the same
}

void PendingPayments::Clear() {
    TheEngine().scheduler.Cancel(timer_);
    *this = {};
}

bool PendingPayments::HasPaid(int64_t product) {
    return std::ranges::any_of(
        AllRecords<record::temppay>({.complete = 0, .tmplId = product}),
        [](const auto& payment) { return PaymentStateOf(payment) == PaymentState::Paid; });
}

void PendingPayments::Refresh() {
    const PtrsTo<record::temppay> open = UnfinishedPayments();
    DeleteClosedPayments(open);
    if (open.empty()) return Clear();
    if (open.front()->dataId() != head_) countdown_ = 0;
    if (!timer_) timer_ = TheEngine().scheduler.Every(0, [this](double elapsed) { Frame(elapsed); });
}

void PendingPayments::Frame(double elapsed) {
    if ((countdown_ -= elapsed) >= 0) return;
    const PtrsTo<record::temppay> open = UnfinishedPayments();
    if (open.empty()) return Clear();
    int64_t now = ServerTime();
    if (open.front()->dataId() != head_) firstTry_ = now;
    head_ = open.front()->dataId();
    countdown_ = std::max(15.0, static_cast<double>(now - firstTry_) / 120 * 15);
    Confirm(open);
}

// Confirms the first payment. If that one is in doubt and the web server refuses it, the next one is tried. A
// failed request doesn't count as a refusal. Payments that aren't known to be paid wait while the player is
// buying something else. Nothing is confirmed during a login, since the kit may already use the next player's
// account.
void PendingPayments::Confirm(const PtrsTo<record::temppay>& open) {
    ChannelManager& channel = Channel();
    script::Value address = channel.ChannelSetting("PLATFORM_PAYCOMMITURL");
    const auto record = open.front();
    const PaymentState known = PaymentStateOf(record);
    if (address.IsNil() || !ChannelManager::IsFullyLoggedIn() ||
        (known != PaymentState::Paid && ChannelManager::HasUnreportedPurchases()))
        return;
    script::Table payment = script::Table::New({{"cpOrderId", record->orderId()},
                                                {"priceCent", record->money()},
                                                {"playerId", PlayerId()},
                                                {"productId", std::to_string(record->tmplId())}});
    script::Table request = GetPlatParam(channel.ChannelSetting("PLATFORM_PAYCOMMITPARAM").AsTable(),
                                         {payment, channel.platformInfo.params});
    DoHttpReq(address.Text(), request, [=, player = PlayerId()](const engine::HttpReply& reply) {
        if (player != PlayerId()) return;
        script::Value result = ReadJsonReply(reply)["result"];
        if (result.type() == script::Type::Text && result.RawText() == "0")
            AskServer(request::Activity_TempPayComplete{.paymentId = record->dataId()});
        else if (known == PaymentState::InDoubt && !result.IsNil() && open.size() > 1)
            Confirm({open.begin() + 1, open.end()});
    });
}
