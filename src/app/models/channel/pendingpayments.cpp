#include "app/models/channel/pendingpayments.h"

#include "app/controls/askserver.h"
#include "app/models/channel/channelmanager.h"
#include "app/models/channel/platparam.h"
#include "app/models/login/savedlogin.h"
#include "engine/engine.h"
#include "engine/http.h"
#include "native/tags/goods.h"
#include "rules/clock/servertime.h"
#include "rules/records/records.h"

using engine::TheEngine;

namespace {

std::string DoubtOf(int64_t dataId) { return "doubtfulPayment" + std::to_string(dataId); }

bool IsSure(const RecordPtr& payment) { return GetLoginParam(DoubtOf(payment->dataId())).empty(); }

// The oldest that he has surely paid. Behind these the others, the dearest first: what he has paid may be enough for a cheaper one.
// Of two at one price the newer: the older may have been left in the store.
RecordList Open() {
    RecordList open = AllRecords("temppay", {{"complete", 0}});
    std::ranges::sort(
        std::ranges::stable_partition(open, IsSure), std::greater(),
        [](const RecordPtr& payment) { return std::pair(payment->Int("money"), payment->dataId()); });
    return open;
}

}  // namespace

void PendingPayments::Doubt(int64_t dataId) {
    SetLoginParams({{DoubtOf(dataId), base::KeyValue{"1", true}}});
    head_ = 0;  // it is asked for at once, whichever is the first
}

void PendingPayments::Clear() {
    TheEngine().scheduler.Cancel(timer_);
    *this = {};
}

void PendingPayments::Refresh() {
    const RecordList open = Open();
    if (open.empty()) return Clear();
    if (open.front()->dataId() != head_) countdown_ = 0;
    if (!timer_) timer_ = TheEngine().scheduler.Every(0, [this](double elapsed) { Frame(elapsed); });
}

void PendingPayments::Frame(double elapsed) {
    if ((countdown_ -= elapsed) >= 0) return;
    const RecordList open = Open();
    if (open.empty()) return Clear();
    int64_t now = ServerTime();
    if (open.front()->dataId() != head_) firstTry_ = now;
    head_ = open.front()->dataId();
    countdown_ = std::max(15.0, static_cast<double>(now - firstTry_) / 120 * 15);
    Confirm(open);
}

// The first of them. One in doubt holds up nobody, and waits while he pays for something else. During a login the kit may have the
// next player's purse already.
void PendingPayments::Confirm(const RecordList& open) {
    ChannelManager& channel = Channel();
    script::Value address = channel.Row("PLATFORM_PAYCOMMITURL");
    const RecordPtr record = open.front();
    const bool isSure = IsSure(record);
    if (address.IsNil() || !ChannelManager::IsIn() || (!isSure && channel.IsPaying())) return;
    script::Table payment = script::Table::New({{"cpOrderId", record->Text("orderId")},
                                                {"priceCent", record->Int("money")},
                                                {"playerId", PlayerId()},
                                                {"productId", std::to_string(record->Int("tmplId"))}});
    script::Table request = GetPlatParam(channel.Row("PLATFORM_PAYCOMMITPARAM").AsTable(),
                                         {payment, channel.platformInfo.params});
    DoHttpReq(address.Text(), request, [=, player = PlayerId()](const engine::HttpReply& reply) {
        if (player != PlayerId()) return;
        script::Value result = ReadJsonReply(reply)["result"];
        if (result.type() == script::Type::Text && result.RawText() == "0")
            AskServer(MSG_TAG::Activity_TempPayComplete, {record->dataId()});
        else if (!isSure && open.size() > 1)
            Confirm({open.begin() + 1, open.end()});
    });
}
