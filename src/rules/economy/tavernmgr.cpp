#include "rules/economy/tavernmgr.h"

#include "config/city.h"
#include "config/heroes.h"
#include "record/goods.h"
#include "rules/clock/servertime.h"
#include "rules/economy/costmgr.h"
#include "rules/economy/currencytypes.h"
#include "rules/economy/droptypes.h"
#include "rules/hero/heroraising.h"
#include "rules/records/records.h"
#include "rules/tables/logicglobaldef.h"

namespace {
const ManagerClass<TavernMgr> tavernMgr{"tavern.tavernmgr"};
}

config::tavernpage TavernMgr::GetExhibitionTmpl(int64_t slot) {
    return Config<config::tavernpage>().Sub(slot);
}
config::tavern TavernMgr::GetTavernPowerTmpl(int64_t level) { return Config<config::tavern>().Sub(level); }

config::recruitlevel TavernMgr::GetTavernLvTmpl(int64_t level) {
    config::recruitlevel best;
    for (const config::recruitlevel& row : Config<config::recruitlevel>().Rows()) {
        int64_t from = row.tavernLevel();
        if (from > 0 && from <= level && (!best || from > best.tavernLevel())) best = row;
    }
    return best;
}

Cost TavernMgr::PremiumDrawPrice(const PtrTo<record::tavern>& tavern, int amount) {
    RuleConstants& rules = LogicGlobalDef;
    if (amount != 1 && amount != 10) return {};
    if (amount == 1 && !IsInFuture(tavern->goldFreeTime() + 1)) return {};
    Cost coupon(DROP_TYPE::Item, rules.Int("TavernVIPCoupon"), amount);
    if (CostMgr::CheckCost(coupon.type, coupon.param, coupon.value).ok) return coupon;
    return {DROP_TYPE::Currency, CURRENCY_TYPE::RMB,
            rules.Number(amount == 1 ? "TavernVVIPPay" : "TavernVVIPCrazyPay")};
}

int64_t TavernMgr::CrystalDrawsLeft() const {
    const auto tavern = OneRecord<record::tavern>();
    return tavern && IsToday(tavern->refreshTime()) ? tavern->amount() : drawsADay;
}

std::string TavernMgr::WhyNotDraw(int style, int amount, Cost& cost) {
    if (!HasRoomForHeroes(amount)) return noRoomForHeroes;
    RuleConstants& rules = LogicGlobalDef;
    if (style == NormalDraw)
        cost = {DROP_TYPE::Currency, CURRENCY_TYPE::Crystal, rules.Number("TavernNormalPay") * amount};
    if (style == CrystalDraw) {
        if (CrystalDrawsLeft() == 0) return "剩余次数不足";
        cost = {DROP_TYPE::Currency, CURRENCY_TYPE::Crystal, rules.Number("TavernVIPPay")};
    }
    if (style == PremiumDraw)
        if (const auto tavern = OneRecord<record::tavern>()) cost = PremiumDrawPrice(tavern, amount);
    return {};
}

bool TavernMgr::CanAffordCrystalDraw() {
    Cost crystals;
    return WhyNotDraw(CrystalDraw, 1, crystals).empty() && CostMgr::CanPay({crystals});
}

const script::Methods* TavernMgr::ScriptMethods() const {
    using script::Method;
    static const script::Methods methods{
        {"GetExhibitionTmpl", Method<&TavernMgr::GetExhibitionTmpl>},
        {"GetTavernLvTmpl", Method<&TavernMgr::GetTavernLvTmpl>},
        {"GetTavernPowerTmpl", Method<&TavernMgr::GetTavernPowerTmpl>},
        {"HaveFreeTimes", Method<&TavernMgr::HaveFreeTimes>},
    };
    return &methods;
}
