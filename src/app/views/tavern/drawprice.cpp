#include "app/views/tavern/drawprice.h"

#include "app/controls/layoutlook.h"
#include "app/views/base/modelinits.h"
#include "record/goods.h"
#include "rules/clock/servertime.h"
#include "rules/economy/costmgr.h"
#include "rules/economy/currencytypes.h"
#include "rules/economy/droptypes.h"
#include "rules/economy/tavernmgr.h"
#include "rules/tables/logicglobaldef.h"

double SingleDrawPrice(int style) {
    return LogicGlobalDef.Number(style == TavernMgr::NormalDraw    ? "TavernNormalPay"
                                 : style == TavernMgr::CrystalDraw ? "TavernVIPPay"
                                                                   : "TavernVVIPPay");
}

Cost DrawPrice(int style, int amount) {
    if (style != TavernMgr::PremiumDraw)
        return {DROP_TYPE::Currency, CURRENCY_TYPE::Crystal, SingleDrawPrice(style) * amount};
    Cost coupons(DROP_TYPE::Item, LogicGlobalDef.Int("TavernVIPCoupon"), amount);
    if (CostMgr::CanPay({coupons})) return coupons;
    return {DROP_TYPE::Currency, CURRENCY_TYPE::RMB,
            amount == 1 ? SingleDrawPrice(style) : LogicGlobalDef.Number("TavernVVIPCrazyPay")};
}

bool IsDrawFree(int style, int amount) {
    if (style != TavernMgr::PremiumDraw || amount != 1) return false;
    auto tavern = OneRecord<record::tavern>();
    return tavern && !IsInFuture(tavern->goldFreeTime() + 1);
}

void ShowDrawPrice(engine::Node& node, int style, int amount) {
    ShowCostRow(FindOrAddCenterNode(node), {DrawPrice(style, amount)}, {.showsOwned = true});
}
