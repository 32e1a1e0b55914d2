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

RecordPtr Oldest() {
    RecordList open = AllRecords("temppay", {{"complete", 0}});
    std::ranges::stable_partition(
        open, [](const RecordPtr& payment) { return GetLoginParam(DoubtOf(payment->dataId())).empty(); });
    return open.empty() ? nullptr : open.front();
}

}  // namespace

void PendingPayments::Doubt(int64_t dataId) {
    SetLoginParams({{DoubtOf(dataId), base::KeyValue{"1", true}}});
}

void PendingPayments::Clear() {
    TheEngine().scheduler.Cancel(timer_);
    *this = {};
}

void PendingPayments::Refresh() {
    RecordPtr oldest = Oldest();
    if (!oldest) return Clear();
    if (oldest->dataId() != head_) countdown_ = 0;
    if (!timer_) timer_ = TheEngine().scheduler.Every(0, [this](double elapsed) { Frame(elapsed); });
}

void PendingPayments::Frame(double elapsed) {
    if ((countdown_ -= elapsed) >= 0) return;
    RecordPtr oldest = Oldest();
    if (!oldest) return Clear();
    int64_t now = ServerTime();
    if (oldest->dataId() != head_) firstTry_ = now;
    head_ = oldest->dataId();
    countdown_ = std::max(15.0, static_cast<double>(now - firstTry_) / 120 * 15);
    Confirm(head_);
}

void PendingPayments::Confirm(int64_t dataId) {
    ChannelManager& channel = Channel();
    script::Value address = channel.Row("PLATFORM_PAYCOMMITURL");
    RecordPtr record = GetRecord("temppay", dataId);
    if (address.IsNil() || !record) return;
    script::Table payment = script::Table::New({{"cpOrderId", record->Text("orderId")},
                                                {"priceCent", record->Int("money")},
                                                {"playerId", PlayerId()},
                                                {"productId", std::to_string(record->Int("tmplId"))}});
    script::Table request = GetPlatParam(channel.Row("PLATFORM_PAYCOMMITPARAM").AsTable(),
                                         {payment, channel.platformInfo.params});
    DoHttpReq(address.Text(), request, [dataId, player = PlayerId()](const engine::HttpReply& reply) {
        script::Value result = ReadJsonReply(reply)["result"];
        if (result.type() == script::Type::Text && result.RawText() == "0" && player == PlayerId())
            AskServer(MSG_TAG::Activity_TempPayComplete, {dataId});
    });
}
