#include "rules/economy/costmgr.h"

#include <cmath>
#include <limits>

#include "record/goods.h"
#include "rules/economy/actpointmgr.h"
#include "rules/economy/currencymanager.h"
#include "rules/economy/droptypes.h"
#include "rules/economy/itemmanager.h"
#include "rules/records/records.h"

namespace {
const ManagerClass<CostMgr> costMgr{"cost.costmgr"};
}

namespace {

double HeldCurrency(int64_t currency) {
    auto growing = ActPoints().GetCurrentActPoint(currency);
    return growing ? growing->now : Currencies().GetCurrency(currency);
}

}  // namespace

CostMgr::Check CostMgr::CheckCost(int64_t type, int64_t param, double value) {
    Check check{false, 0};
    if (type == DROP_TYPE::Currency) {
        check.owned = HeldCurrency(param);
        check.ok = value == 0 || value <= check.owned;
    } else if (type == DROP_TYPE::Item) {
        auto item = OneRecord<record::item>({.tmplId = param});
        check.owned = item ? item->stack() : 0;
        check.ok = item ? value <= check.owned : value == 0;
    }
    return check;
}

bool CostMgr::CanPay(const CostList& costs) {
    return std::ranges::all_of(
        costs, [](const Cost& cost) { return CheckCost(cost.type, cost.param, cost.value).ok; });
}

double CostMgr::GetCanCostAmount(int64_t type, int64_t param, double unitValue) {
    if (type == DROP_TYPE::Currency) {
        double held = HeldCurrency(param);
        return unitValue > 0 && unitValue <= held ? std::floor(held / unitValue) : 0;
    }
    auto item = type == DROP_TYPE::Item ? OneRecord<record::item>({.tmplId = param}) : nullptr;
    if (!item) return 0;
    return unitValue > 0 ? std::floor(item->stack() / unitValue) : std::numeric_limits<double>::infinity();
}

// Data scripts may call these methods with or without the manager as the first argument.
const script::Methods* CostMgr::ScriptMethods() const {
    using script::Method;
    static const script::Methods methods{
        {"GetCanCostAmount", Method<&CostMgr::GetCanCostAmount>},
    };
    return &methods;
}
