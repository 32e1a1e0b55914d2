// Does the player hold enough? Every price goes through here.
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
    // With a hint the player is told what is missing, once the client has filled in how.
    static inline void (*tellShortage)(const Cost& lack) = nullptr;
    // ... and who taps too quickly to have seen the price doesn't pay.
    static inline bool (*isHasty)() = nullptr;
    // ... and who has agreed to a price.
    static inline void (*tellAgreed)(const Cost& price) = nullptr;
    static Check CheckCost(int64_t type, int64_t param, double value, bool showHint = false);
    static bool CanPay(const CostList& costs, bool showHint = false);  // each one by itself
    static double GetCanCostAmount(int64_t type, int64_t param, double unitValue);

    const script::Methods* ScriptMethods() const override;
};
