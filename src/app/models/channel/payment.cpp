// A recharge: the account web server makes the order, then the kit lets the player pay.
#include "app/controls/askserver.h"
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
#include "rules/tables/settings.h"

namespace {

bool IsClosed(const std::string& loginAddress) {
    std::string host = SettingText("CLOSED_ACCOUNT_HOST");
    return !host.empty() && loginAddress.find(host) != std::string::npos &&
           ServerTime() > ServerTimeOf(SettingText("CLOSED_SINCE"));
}

void Complete(script::Table purchase) {
    if (purchase["priceCent"].IsNil()) purchase.Set("priceCent", purchase.Int("price") * 100);
    if (!purchase["accountId"].IsNil()) return;
    purchase.Set("accountId", PlayerId() & 0x7fffffff);
    purchase.Set("playerId", PlayerId());
    AddCurrencies(purchase);
}

// One channel's payments reach the game server through the game alone. The player may end it while the store has the screen, or the line
// may be lost: what wasn't told is told after the next login.
struct Untold {
    const std::string key = "untoldPurchase" + std::to_string(PlayerId());

    static int64_t LastTold() {
        const RecordList payments = AllRecords("temppay");
        return payments.empty() ? 0 : payments.back()->dataId();
    }
    void Keep(const script::Table& purchase) const {
        const std::string text =
            base::Format("%d %d %d", purchase.Int("productId"), purchase.Int("priceCent"), LastTold());
        SetLoginParams({{key, base::KeyValue{text, false}}});
    }
    void Forget() const { SetLoginParams({{key, {}}}); }
};

}  // namespace

void ChannelManager::TellPurchase() {
    const Untold untold;
    int64_t product = 0, cents = 0, lastTold = 0;
    std::istringstream kept(GetLoginParam(untold.key));
    if (payInfo_ || !(kept >> product >> cents >> lastTold)) return;
    if (Untold::LastTold() > lastTold) return untold.Forget();  // only its answer was lost
    AskServer(
        MSG_TAG::Activity_TempPay, {product, cents}, [untold] { untold.Forget(); },
        [untold](NoReply why) {
            if (why == NoReply::Refused) untold.Forget();
        });
}

void ChannelManager::Payment(const script::Table& purchase) {
    if (!IsUsePlatform()) return TellPlayer("这个版本没有商店，无法充值", false);
    script::Table map = Row("PLATFORM_PAYDATA").AsTable();
    if (!map || platformInfo.status != Sta_PlatLogined) return;
    if (IsClosed(Row("PLATFORM_LOGINURL").Text())) return TellPlayer("充值已关闭，如有疑问请联系客服", false);
    Complete(purchase);
    script::Value orderAddress = Row("PLATFORM_PAYURL");
    if (purchase["cpOrderId"].IsNil() && !orderAddress.IsNil()) {
        script::Table order =
            GetPlatParam(Row("PLATFORM_PAYURLPARAM").AsTable(), {purchase, platformInfo.params});
        return DoHttpReq(
            orderAddress.Text(), order,
            [this, purchase = script::Table(purchase)](const engine::HttpReply& reply) mutable {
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
    if (Key() == "yarrowin") Untold().Keep(purchase);
    SendPlatformMsg(OptTp_Pay, GetPlatParam(map, {purchase, platformInfo.params}));
}

void ChannelManager::AfterPayment() {
    payInfo_ = nullptr;
    platformInfo.lastErr.empty() ? TellPurchase() : Untold().Forget();
}

// Shops of some devices check the account first: guests must bind theirs.
bool ChannelManager::PreparePayment() {
    if (!IsUsePlatform() || !Key().ends_with("IOS")) return false;
    DoPlatformOpt(OptTp_PrePay);
    return true;
}
