// Purchases: the account web server creates the order, then the player pays in the kit.
#include <limits>

#include "app/controls/askserver.h"
#include "app/controls/recordwait.h"
#include "app/models/channel/channelmanager.h"
#include "app/models/channel/gamedata.h"
#include "app/models/channel/platparam.h"
#include "app/models/login/savedlogin.h"
#include "app/models/screens.h"
#include "engine/engine.h"
#include "engine/http.h"
#include "message/activity.h"
#include "native/tags/goods.h"
#include "record/activity.h"
#include "record/player.h"
#include "rules/clock/servertime.h"
#include "rules/records/initialsync.h"
#include "rules/records/records.h"
#include "rules/tables/localization.h"

namespace {

bool AreSalesClosed() {
    if (!Channel().UsesAccountServer("CLOSED_ACCOUNT_HOST")) return false;
    const std::string since = ChannelManager::GetRequiredSetting("CLOSED_SINCE").RawText();
    return !since.empty() && ServerTime() > ParseServerTime(since);
}

int64_t TotalPaid() {
    const auto player = OneRecord<record::player>();
    return player ? player->payment() : 0;
}

void AddPlayerFields(script::Table purchase) {
    if (purchase["priceCent"].IsNil()) purchase.Set("priceCent", purchase.Int("price") * 100);
    if (!purchase["accountId"].IsNil()) return;
    purchase.Set("accountId", PlayerId() & 0x7fffffff);
    purchase.Set("playerId", PlayerId());
    purchase.Set("paidBefore", TotalPaid());
    AddCurrencyFields(purchase);
}

// On one channel only the game tells the game server about payments, and the system may end the game while
// the store is on the screen. Each purchase is therefore saved until the server has created a "temppay"
// record for it. Purchases that weren't reported are reported after the next login.
struct PurchaseNote {
    static constexpr int64_t unreported = std::numeric_limits<int64_t>::max();
    int64_t product = 0, cents = 0;
    // The newest "temppay" record when the purchase was reported. The purchase's own record has a higher id.
    int64_t newest = unreported;
    bool isInDoubt = true;  // true if the player has possibly not paid

    static PurchaseNote FromPurchase(const script::Table& purchase) {
        return {purchase.Int("productId"), purchase.Int("priceCent")};
    }
    bool operator==(const PurchaseNote&) const = default;
};

struct PurchaseNotes {
    const std::string key;
    std::vector<PurchaseNote> all;

    explicit PurchaseNotes(int64_t player = PlayerId()) : key("untoldPurchase" + std::to_string(player)) {
        std::istringstream text(GetLoginParam(key));
        for (PurchaseNote note; text >> note.product >> note.cents >> note.newest >> note.isInDoubt;)
            all.push_back(note);
    }
    void Save() const {
        std::string text;
        for (const PurchaseNote& note : all)
            text += base::Format("%d %d %d %d ", note.product, note.cents, note.newest, note.isInDoubt);
        SetLoginParams({{key, text.empty() ? std::nullopt : std::optional(base::KeyValue{text, false})}});
    }
};

// Blocks input until `isThere` returns true, so that the player doesn't order twice. The wait is limited
// because some stores never reply. `then` runs in both cases.
void WaitForStore(Kept<bool()> isThere, Kept<void()> then = nullptr, double patience = 5) {
    AwaitRecords(std::move(isThere), std::move(then), WaitMode::PlayerWaits, patience);
}

}  // namespace

// Reports the purchases one after another.
void ChannelManager::ReportPurchases() {
    if (!IsFullyLoggedIn() || MsgDelegate.HasPendingRequest(MSG_TAG::Activity_TempPay)) return;
    PurchaseNotes notes;
    const auto next = std::ranges::find_if(notes.all, [this](const PurchaseNote& note) {
        // A purchase in doubt waits while the player may still be in the store.
        return note.newest == PurchaseNote::unreported && !(note.isInDoubt && payInfo_);
    });
    if (next == notes.all.end()) return;
    const auto payments = AllRecords<record::temppay>();
    next->newest = payments.empty() ? 0 : payments.back()->dataId();
    notes.Save();
    AskServer(
        request::Activity_TempPay{.tmplId = next->product, .cents = next->cents},
        [this] { ReportPurchases(); },
        [this, told = *next](NoReply why) {
            if (why != NoReply::Refused) return;
            PurchaseNotes notes;
            std::erase(notes.all, told);
            notes.Save();
            ReportPurchases();
        });
}

// Reports purchases again after a login. All records have arrived by then, so purchases without a record are
// unknown to the server. Does nothing while another report is waiting for its reply.
void ChannelManager::ReportPurchasesAgain() {
    MatchPaymentsToPurchases();
    PurchaseNotes notes;
    if (!IsFullyLoggedIn() || notes.all.empty() || MsgDelegate.HasPendingRequest(MSG_TAG::Activity_TempPay))
        return;
    for (PurchaseNote& note : notes.all) note.newest = PurchaseNote::unreported;
    notes.Save();
    ReportPurchases();
}

bool ChannelManager::IsFullyLoggedIn() {
    return GetManager<LoginManager>().loginSta == Sta_LoginComplete && !InitialSync::isReceiving;
}

bool ChannelManager::HasUnreportedPurchases() { return !PurchaseNotes().all.empty(); }

bool ChannelManager::IsPurchasePending(int64_t product) const {
    if (PendingPayments::HasPaid(product)) return true;
    return std::ranges::any_of(ordered_, [=](const script::Table& purchase) {
        return purchase.Int("productId") == product && purchase.Int("playerId") == PlayerId() &&
               purchase.Int("paidBefore") == TotalPaid();
    });
}

void ChannelManager::MatchPaymentsToPurchases() {
    if (!IsFullyLoggedIn()) return pending_.Clear();  // needs all of the login's records
    PurchaseNotes notes;
    for (const auto& payment : AllRecords<record::temppay>()) {
        const int64_t id = payment->dataId(), product = payment->tmplId();
        const auto told = std::ranges::find_if(
            notes.all, [=](const PurchaseNote& note) { return note.newest < id && note.product == product; });
        if (told == notes.all.end()) continue;
        pending_.SavePaymentDoubt(id, told->isInDoubt);
        notes.all.erase(told);
        for (PurchaseNote& other : notes.all) other.newest = std::max(other.newest, id);
        notes.Save();
    }
    pending_.Refresh();
}

void ChannelManager::Payment(const script::Table& purchase) {
    if (!IsUsePlatform()) return TellPlayer("这个版本没有商店，无法充值", false);
    script::Table map = ChannelSetting("PLATFORM_PAYDATA").AsTable();
    // During a login the kit may already use the next player's account.
    if (!map || platformInfo.status != Sta_PlatLogined || !IsFullyLoggedIn()) return;
    if (AreSalesClosed()) return TellPlayer("充值已关闭，如有疑问请联系客服", false);
    AddPlayerFields(purchase);
    script::Value orderAddress = ChannelSetting("PLATFORM_PAYURL");
    if (purchase["cpOrderId"].IsNil() && !orderAddress.IsNil()) {
        script::Table order =
            GetPlatParam(ChannelSetting("PLATFORM_PAYURLPARAM").AsTable(), {purchase, platformInfo.params});
        const auto isAnswered = std::make_shared<bool>();
        constexpr double longest = 60;
        WaitForStore([isAnswered] { return *isAnswered; }, nullptr, longest);
        return DoHttpReq(
            orderAddress.Text(), order,
            [this, isAnswered, purchase = script::Table(purchase)](const engine::HttpReply& reply) mutable {
                *isAnswered = true;
                if (purchase.Int("playerId") != PlayerId()) return;  // another player has logged in
                script::Table answer = ReadJsonReply(reply);
                if (!answer) return TellPlayer("获取充值订单失败", false);
                script::Value result = answer["result"], message = answer["msg"];
                if (result.type() != script::Type::Number || result.Number() != 0 ||
                    answer.Text("cpOrderId").empty())
                    return TellPlayer(
                        GetDesc("获取充值订单失败") + " " + (message.IsNil() ? "" : message.Text()), false);
                purchase.Set("cpOrderId", answer["cpOrderId"]);
                purchase.Set("sign", answer["sign"]);
                Payment(purchase);
            });
    }
    ForgetStorePurchase();
    payInfo_ = purchase;
    ordered_.push_back(purchase);
    constexpr double longest = 600;  // seconds; some stores don't report that the player has gone back
    engine::TheEngine().scheduler.Once(longest, [this, purchase = payInfo_] {
        if (payInfo_ != purchase) return;
        std::erase(ordered_, purchase);
        ForgetStorePurchase();
        ReportPurchases();
    });
    if (ChannelName() == "yarrowin") {
        PurchaseNotes notes;
        notes.all.push_back(PurchaseNote::FromPurchase(purchase));
        notes.Save();
    }
    SendPlatformMsg(OptTp_Pay, GetPlatParam(map, {purchase, platformInfo.params}));
    WaitForStore([this] { return !payInfo_; });
}

// Forgets which purchase the store is working on. From now on the store's messages may be about any of the
// player's purchases.
void ChannelManager::ForgetStorePurchase() {
    hadSeveral_ = hadSeveral_ || payInfo_;
    payInfo_ = nullptr;
}

void ChannelManager::OnPaymentEnded() {
    const script::Table purchase = std::exchange(payInfo_, nullptr);
    // Blocks input until the purchase has arrived. The player would otherwise see it still on sale, and with
    // a bonus that is already used up.
    if (platformInfo.lastErr.empty())
        WaitForStore([before = purchase.Int("paidBefore")] { return TotalPaid() != before; });
    else
        std::erase(ordered_, purchase);
    if (ChannelName() != "yarrowin") return;
    PurchaseNotes notes(purchase.Int("playerId"));  // another player may be logged in by now
    const auto note = std::ranges::find(notes.all, PurchaseNote::FromPurchase(purchase));
    if (!hadSeveral_ && note != notes.all.end()) {
        note->isInDoubt = false;
        if (!platformInfo.lastErr.empty()) notes.all.erase(note);
        notes.Save();
    }
    ReportPurchases();
}

// Starts the check of the player's account that the stores of some devices require before a purchase: guests
// must bind their account.
bool ChannelManager::PreparePayment() {
    if (!IsUsePlatform() || !ChannelName().ends_with("IOS")) return false;
    isBuyerChecked_ = false;
    DoPlatformOpt(OptTp_PrePay);
    WaitForStore([this] { return isBuyerChecked_; },
                 [this] {
                     if (!isBuyerChecked_) TellPlayer("商店还没有回应，请稍后重试", false);
                 });
    return true;
}
