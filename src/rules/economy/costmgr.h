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
    // Callbacks for checks with `showHint`, set by the client. This one tells the player what is missing.
    static inline void (*tellShortage)(const Cost& lack) = nullptr;
    // Returns true if the player tapped before they could have read the price. The check fails then.
    static inline bool (*isHasty)() = nullptr;
    // Called when the player has agreed to a price that they can pay.
    static inline void (*tellAgreed)(const Cost& price) = nullptr;
    static Check CheckCost(int64_t type, int64_t param, double value, bool showHint = false);
    static bool CanPay(const CostList& costs, bool showHint = false);  // checks each price separately
    static double GetCanCostAmount(int64_t type, int64_t param, double unitValue);

    const script::Methods* ScriptMethods() const override;
};
