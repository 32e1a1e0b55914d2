// What the player holds of each currency.
#pragma once
#include <string>

#include "rules/economy/amounttext.h"
#include "rules/economy/currencytypes.h"
#include "rules/records/records.h"

class CurrencyManager final : public ManagerBase {
  public:
    // The plain column of the player's record; amounts that grow back are ActPointMgr's.
    double GetCurrency(int64_t type);
    bool CheckCurrency(int64_t type, double value) { return value == 0 || value <= GetCurrency(type); }
    std::string GetCurrencyName(int64_t type);
    std::string GetCurrencyGotoDesc(int64_t type);
    int GetCurrencyTypeByName(std::string_view key);  // 0: none has it
    static int GetCurrencyQuality(int64_t type);
    std::string GetCurrencyString(double value) { return ShortAmount(value); }
    std::string GetCurrencyTotleString(double value) { return GroupedAmount(value); }

    const script::Methods* ScriptMethods() const override;
};

inline CurrencyManager& Currencies() { return GetManager<CurrencyManager>(); }
