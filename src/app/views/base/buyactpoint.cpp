#include "app/views/base/buyactpoint.h"

#include "app/controls/askserver.h"
#include "app/controls/feedback.h"
#include "app/models/askforpayment.h"
#include "app/models/channel/gamedata.h"
#include "app/models/screens.h"
#include "message/shops.h"
#include "rules/economy/activitymgr.h"
#include "rules/economy/actpointmgr.h"
#include "rules/economy/currencytypes.h"

void BuyActPoint(int64_t currency) {
    std::optional<ActPointMgr::Offer> offer = ActPoints().GetCurrentActPointBuyTmpl(currency);
    if (!offer) return TellPlayer("购买次数不足", false);
    if (offer->row.vip() && !Activities().HaveMonthlyCard())
        return void(Confirm({.text = "购买次数不足，购买月卡可以额外获得购买次数，你是否需要购买月卡？",
                             .ok = [] { PopUp("activity.uiactivitymain", {"card"}); },
                             .okTitle = "购买",
                             .cancelTitle = "不购买月卡"}));
    double price = offer->row.costValue();
    AskToBuy({Drop(DROP_TYPE::Currency, currency, offer->row.point())},
             {Cost(DROP_TYPE::Currency, CURRENCY_TYPE::RMB, price)}, offer->bought, [currency, price] {
                 if (!AskForPayment({DROP_TYPE::Currency, CURRENCY_TYPE::RMB, price})) return;
                 AskServer(request::ActPint_Buy{.currency = currency});
                 GatherGameData(SmTp_PURCHASE_TOOLS, price, "", 1, price);
             });
}
