// The player's currencies.
#pragma once
#include <string>

#include "rules/economy/amounttext.h"
#include "rules/economy/currencytypes.h"
#include "rules/records/records.h"

class CurrencyManager final : public ManagerBase {
  public:
    // The amount in the player's record. For currencies that regenerate, use ActPointMgr.
    double GetCurrency(int64_t type);
    bool CheckCurrency(int64_t type, double value) { return value == 0 || value <= GetCurrency(type); }
    std::string GetCurrencyName(int64_t type);
    std::string GetCurrencyGotoDesc(int64_t type);
    int GetCurrencyTypeByName(std::string_view key);  // 0 if the name is unknown
    static int GetCurrencyQuality(int64_t type);
    std::string GetCurrencyString(double value) { return ShortAmountText(value); }
    std::string GetCurrencyTotleString(double value) { return GroupedAmountText(value); }

    const script::Methods* ScriptMethods() const override;
};

inline CurrencyManager& Currencies() { return GetManager<CurrencyManager>(); }
