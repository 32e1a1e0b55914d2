// A recharge: the account web server makes the order, then the kit lets the player pay.
#include "app/controls/askserver.h"
#include "app/models/channel/channelmanager.h"
#include "app/models/channel/gamedata.h"
#include "app/models/channel/platparam.h"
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

}  // namespace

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
    SendPlatformMsg(OptTp_Pay, GetPlatParam(map, {purchase, platformInfo.params}));
}

void ChannelManager::AfterPayment() {
    script::Table purchase = std::exchange(payInfo_, nullptr);
    if (platformInfo.lastErr.empty() && Key() == "yarrowin")
        AskServer(MSG_TAG::Activity_TempPay, {purchase.Int("productId"), purchase.Int("priceCent")});
}

// Shops of some devices check the account first: guests must bind theirs.
bool ChannelManager::PreparePayment() {
    if (!IsUsePlatform() || !Key().ends_with("IOS")) return false;
    DoPlatformOpt(OptTp_PrePay);
    return true;
}
