// What the player holds of each currency, and how amounts are drawn.
#pragma once
#include <string>

#include "app/models/currency/amounttext.h"
#include "app/models/currency/currencytypes.h"
#include "app/models/support/drawnodes.h"
#include "app/models/support/records.h"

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

    // Drawn at once. The red of an amount that the player lacks is never taken back here.
    void SetCurrency(int64_t type, double value, const AmountNodes& nodes, bool redWhenShort = false);
    // Amounts that are no currency but look like one, by their kind of drop.
    void SetSpeCurrency(int64_t dropType, double value, const AmountNodes& nodes);

    const script::Methods* ScriptMethods() const override;
    script::Value ScriptGet(std::string_view name) override;
};

inline CurrencyManager& Currencies() { return GetManager<CurrencyManager>(); }
