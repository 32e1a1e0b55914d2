// A recharge: the account web server makes the order, then the kit lets the player pay.
#include "app/controls/askserver.h"
#include "app/controls/recordwait.h"
#include "app/models/channel/channelmanager.h"
#include "app/models/channel/gamedata.h"
#include "app/models/channel/platparam.h"
#include "app/models/login/savedlogin.h"
#include "app/models/screens.h"
#include "engine/http.h"
#include "native/tags/goods.h"
#include "rules/clock/servertime.h"
#include "rules/records/records.h"
#include "rules/tables/localization.h"

namespace {

bool IsClosed() {
    if (!Channel().IsOn("CLOSED_ACCOUNT_HOST")) return false;
    const std::string since = ChannelManager::NeedSetting("CLOSED_SINCE").RawText();
    return !since.empty() && ServerTime() > ServerTimeOf(since);
}

int64_t Paid() {
    const RecordPtr player = OneRecord("player");
    return player ? player->Int("payment") : 0;
}

void Complete(script::Table purchase) {
    if (purchase["priceCent"].IsNil()) purchase.Set("priceCent", purchase.Int("price") * 100);
    if (!purchase["accountId"].IsNil()) return;
    purchase.Set("accountId", PlayerId() & 0x7fffffff);
    purchase.Set("playerId", PlayerId());
    purchase.Set("paidBefore", Paid());
    AddCurrencies(purchase);
}

// One channel's payments reach the game server through the game alone, which the system may end while the store has the screen. Each is
// noted until the server has made a "temppay" of it; what wasn't told is told after the next login.
struct Untold {
    const std::string key = "untoldPurchase" + std::to_string(PlayerId());
    int64_t product = 0, cents = 0, lastTold = 0;
    bool isInDoubt = false;  // whether he has paid

    Untold() { std::istringstream(GetLoginParam(key)) >> product >> cents >> lastTold >> isInDoubt; }
    static int64_t LastTold() {
        const RecordList payments = AllRecords("temppay");
        return payments.empty() ? 0 : payments.back()->dataId();
    }
    void Keep(const script::Table& purchase, bool inDoubt) const {
        // When he comes back from the store a login may be under way, its records still to come.
        const int64_t last = inDoubt ? LastTold() : std::max(lastTold, LastTold());
        const std::string text =
            base::Format("%d %d %d %d", purchase.Int("productId"), purchase.Int("priceCent"), last, inDoubt);
        SetLoginParams({{key, base::KeyValue{text, false}}});
    }
    void Forget() const { SetLoginParams({{key, {}}}); }
};

// He doesn't order twice. Some stores tell nothing.
void WaitForStore(std::function<bool()> isThere, double patience = 5) {
    AwaitRecords(std::move(isThere), nullptr, Meanwhile::PlayerWaits, patience);
}

}  // namespace

void ChannelManager::TellPurchase() {
    const Untold untold;
    if (payInfo_ || !untold.product) return;
    // The next purchase is noted beside the last one that is known: else this one's record would speak for it.
    const auto isKnown = [last = untold.lastTold] { return Untold::LastTold() > last; };
    AskServer(
        MSG_TAG::Activity_TempPay, {untold.product, untold.cents},
        [isKnown] { WaitForStore(isKnown, NetWork::deadSeconds); },
        [untold](NoReply why) {
            if (why == NoReply::Refused) untold.Forget();
        });
}

void ChannelManager::FollowPayments() {
    const Untold untold;
    if (const int64_t newest = Untold::LastTold(); untold.product && newest > untold.lastTold) {
        if (untold.isInDoubt) pending_.Doubt(newest);
        untold.Forget();
    }
    pending_.Refresh();
}

void ChannelManager::Payment(const script::Table& purchase) {
    if (!IsUsePlatform()) return TellPlayer("这个版本没有商店，无法充值", false);
    script::Table map = Row("PLATFORM_PAYDATA").AsTable();
    if (!map || platformInfo.status != Sta_PlatLogined) return;
    if (IsClosed()) return TellPlayer("充值已关闭，如有疑问请联系客服", false);
    Complete(purchase);
    script::Value orderAddress = Row("PLATFORM_PAYURL");
    if (purchase["cpOrderId"].IsNil() && !orderAddress.IsNil()) {
        script::Table order =
            GetPlatParam(Row("PLATFORM_PAYURLPARAM").AsTable(), {purchase, platformInfo.params});
        const auto isAnswered = std::make_shared<bool>();
        constexpr double longest = 60;
        WaitForStore([isAnswered] { return *isAnswered; }, longest);
        return DoHttpReq(
            orderAddress.Text(), order,
            [this, isAnswered, purchase = script::Table(purchase)](const engine::HttpReply& reply) mutable {
                *isAnswered = true;
                if (purchase.Int("playerId") != PlayerId()) return;  // somebody else has logged in
                script::Table answer = ReadJsonReply(reply);
                if (!answer) return TellPlayer("获取充值订单失败", false);
                script::Value result = answer["result"], message = answer["msg"];
                if (result.type() != script::Type::Number || result.Number() != 0 ||
                    answer["cpOrderId"].IsNil())
                    return TellPlayer(
                        GetDesc("获取充值订单失败") + " " + (message.IsNil() ? "" : message.Text()), false);
                purchase.Set("cpOrderId", answer["cpOrderId"]);
                purchase.Set("sign", answer["sign"]);
                Payment(purchase);
            });
    }
    payInfo_ = purchase;
    if (Key() == "yarrowin") Untold().Keep(purchase, true);
    SendPlatformMsg(OptTp_Pay, GetPlatParam(map, {purchase, platformInfo.params}));
    WaitForStore([this] { return !payInfo_; });
}

void ChannelManager::AfterPayment() {
    const script::Table purchase = std::exchange(payInfo_, nullptr);
    // Until it has come he sees it still on sale, and with a bonus that he has had.
    if (platformInfo.lastErr.empty())
        WaitForStore([before = purchase.Int("paidBefore")] { return Paid() != before; });
    if (Key() != "yarrowin") return;
    if (purchase.Int("playerId") == PlayerId()) {  // who has left tells of it after his next login
        if (!platformInfo.lastErr.empty()) return Untold().Forget();
        Untold().Keep(purchase, false);
    }
    TellPurchase();
}

// Shops of some devices check the account first: guests must bind theirs.
bool ChannelManager::PreparePayment() {
    if (!IsUsePlatform() || !Key().ends_with("IOS")) return false;
    isBuyerChecked_ = false;
    DoPlatformOpt(OptTp_PrePay);
    WaitForStore([this] { return isBuyerChecked_; });
    return true;
}
