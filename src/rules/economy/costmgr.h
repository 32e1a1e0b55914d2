// Checks whether the player can pay a price.
#pragma once
#include "rules/economy/cost.h"
#include "rules/records/records.h"

class CostMgr final : public ManagerBase {
  public:
    struct Check {
        bool ok;
        double owned;
        operator script::Results() const { return {ok, owned}; }
    };
    static Check CheckCost(int64_t type, int64_t param, double value);
    static bool CanPay(const CostList& costs);  // checks each price separately
    static double GetCanCostAmount(int64_t type, int64_t param, double unitValue);

    const script::Methods* ScriptMethods() const override;
};
