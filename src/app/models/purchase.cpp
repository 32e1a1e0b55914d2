#include "app/models/purchase.h"

#include "app/controls/feedback.h"
#include "app/controls/hastytap.h"
#include "app/models/channel/channelmanager.h"
#include "app/models/screens.h"
#include "base/format.h"
#include "config/shops.h"
#include "record/player.h"
#include "rules/economy/activitymgr.h"
#include "rules/records/perplayer.h"
#include "rules/records/playerdatamgr.h"
#include "rules/tables/localization.h"
#include "rules/tables/settings.h"

namespace {

PerPlayer<script::Table> lastProduct;  // the product that the player has last chosen to buy

// The currency code of the current channel.
std::string CostType() {
    script::Table codes = Setting("PLATFORM_PAYCOSTMONEY").AsTable();
    return codes ? codes.Text(Channel().ChannelName(), "CNY") : "CNY";
}

config::moneyprice PriceOf(const config::product& product) { return product.costmoney().Sub(CostType()); }

std::string FormatAmount(const config::moneyprice& price) {
    return base::Format("%.2f", price.value() / 100.0);
}

void PlaceOrder(const script::Table& tmpl, const config::moneyprice& price) {
    PlayerDataMgr& player = GetManager<PlayerDataMgr>();
    auto record = PlayerRecord();
    const std::string title = tmpl.Text("title");
    Channel().Payment(script::Table::New({
        {"buyNum", 1},
        {"ratio", 0},
        {"productId", tmpl.Text("id")},
        {"productName", title},
        {"productDesc", title},
        {"costType", CostType()},
        {"price", price.value() / 100},
        {"priceCent", price.value()},
        {"coinNum", tmpl["currencyValue"]},
        {"serverId", std::to_string(player.m_nServerID)},
        {"serverName", player.m_sServerName},
        {"roleId", std::to_string(player.m_nPlayerID)},
        {"roleName", record->name()},
        {"roleLevel", record->level()},
        {"iosProductId", tmpl["iosProductId"]},
    }));
}

using script::Method;
const ManagerPart<ActivityManager> purchases{nullptr,
                                             {{"payTmpl", script::Field<[] { return *lastProduct; }>},
                                              {"GetPaymentCostType", Method<&CostType>},
                                              {"GetPaymentCost", Method<&PriceOf>},
                                              {"DoPaymentBuy", Method<&BuyProduct>},
                                              {"ExecutePaymentBuy", Method<&ContinuePurchase>}}};

}  // namespace

std::string PriceText(const script::Table& product) {
    const config::moneyprice price = PriceOf(product);
    return price ? price.symbol() + FormatAmount(price) : "";
}

void BuyProduct(const script::Table& product) {
    *lastProduct = product;
    if (!Channel().PreparePayment()) ContinuePurchase();
}

void ContinuePurchase() {
    const config::product tmpl = *lastProduct;
    const config::moneyprice price = PriceOf(tmpl);
    if (!price) return;
    std::string text =
        GetDesc("是否确认花费{1}{2}购买{3}", price.symbol(), FormatAmount(price), GetDesc(tmpl.title()));
    const bool isOrdered = Channel().IsPurchasePending(tmpl.id());
    if (isOrdered) text += "\n" + GetDesc("您已有一笔相同的订单等待确认");
    Confirm({.text = text,
             .ok =
                 [=, before = PlayerRecord()->payment()] {
                     RefuseHastyNextTap();  // further taps must not order another product
                     if (isOrdered && PlayerRecord()->payment() != before)
                         return TellPlayer("您之前的订单已经到账", true);
                     PlaceOrder(tmpl, price);
                 },
             .okTitle = "确定购买",
             .cancelTitle = "取消"});
}
