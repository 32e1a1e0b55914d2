#include "app/views/tavern/drawprice.h"

#include "app/controls/portraitutil.h"
#include "app/views/base/costwidgets.h"
#include "rules/clock/servertime.h"
#include "rules/economy/costmgr.h"
#include "rules/economy/currencytypes.h"
#include "rules/economy/droptypes.h"
#include "rules/economy/tavernmgr.h"
#include "rules/tables/logicglobaldef.h"

Cost DrawPrice(int style, int amount) {
    RuleConstants& rules = LogicGlobalDef;
    if (style == TavernMgr::NormalDraw)
        return {DROP_TYPE::Currency, CURRENCY_TYPE::Crystal, rules.Number("TavernNormalPay") * amount};
    if (style == TavernMgr::CrystalDraw)
        return {DROP_TYPE::Currency, CURRENCY_TYPE::Crystal, rules.Number("TavernVIPPay") * amount};
    Cost coupons(DROP_TYPE::Item, rules.Int("TavernVIPCoupon"), amount);
    if (CostMgr::CanPay({coupons})) return coupons;
    return {DROP_TYPE::Currency, CURRENCY_TYPE::RMB,
            rules.Number(amount == 1 ? "TavernVVIPPay" : "TavernVVIPCrazyPay")};
}

bool IsDrawFree(int style, int amount) {
    if (style != TavernMgr::PremiumDraw || amount != 1) return false;
    RecordPtr tavern = OneRecord("tavern");
    return tavern && tavern->Int("goldFreeTime") < ServerTime();
}

void ShowDrawPrice(engine::Node& node, int style, int amount) {
    SetCost(node, DrawPrice(style, amount), {.showsOwned = true});
    CenterWithParent({&node});
}
