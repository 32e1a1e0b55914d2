#include "app/views/tavern/drawprice.h"

#include "app/controls/common/logicglobaldef.h"
#include "app/controls/component/texthelpers.h"
#include "app/models/cost/costmgr.h"
#include "app/models/currency/currencytypes.h"
#include "app/models/drop/droptypes.h"
#include "app/models/support/servertime.h"
#include "app/models/tavern/tavernmgr.h"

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
    CostMgr::SetCost(node, DrawPrice(style, amount), {.showsOwned = true});
    CenterWithParent({&node});
}
