// A currency bar as the target of flying rewards. While a currency is locked, the bar shows its old amount,
// and each piece that lands adds its share. Several locks can overlap; `holder` is the name of a lock.
#pragma once
#include <optional>
#include <string>

#include "packages/mvc/viewbase.h"
#include "rules/economy/droptypes.h"

class RewardBar {
  public:
    virtual ~RewardBar() = default;
    // Points to which rewards fly, in world coordinates; nullopt if the bar doesn't show the reward.
    virtual std::optional<base::Vec2> GetResDestPos(int64_t) const { return {}; }  // `int64_t`: the currency
    virtual std::optional<base::Vec2> GetXPDestPos() const { return {}; }
    virtual std::optional<base::Vec2> GetHeroXPDestPos() const { return {}; }
    virtual std::optional<base::Vec2> GetItemDestPos() const { return {}; }

    virtual void LockCurrency(int64_t, const std::string& /*holder*/, double /*seconds*/) {}
    virtual void AddCurrency(int64_t, int64_t /*amount*/) {}
    virtual void UnlockCurrency(int64_t, const std::string& /*holder*/) {}
};

// Keeps the old amounts in the main currency bar until the popup that shows the gains is closed.
void LockCurrenciesWhileShown(ViewBase& popup, const DropList& gains, const std::string& holder);
