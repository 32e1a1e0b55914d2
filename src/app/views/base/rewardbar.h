// A bar on which flying rewards land. It keeps a currency's old amount while somebody holds it; each piece that lands adds
// its share.
#pragma once
#include <optional>
#include <string>

#include "packages/mvc/viewbase.h"
#include "rules/economy/droptypes.h"

class RewardBar {
  public:
    virtual ~RewardBar() = default;
    // Points of the world; nothing when the bar doesn't show it.
    virtual std::optional<base::Vec2> GetResDestPos(int64_t) const { return {}; }  // of a currency
    virtual std::optional<base::Vec2> GetXPDestPos() const { return {}; }
    virtual std::optional<base::Vec2> GetHeroXPDestPos() const { return {}; }
    virtual std::optional<base::Vec2> GetItemDestPos() const { return {}; }

    virtual void LockCurrency(int64_t, const std::string& /*holder*/, double /*seconds*/) {}
    virtual void AddCurrency(int64_t, int64_t /*amount*/) {}
    virtual void UnlockCurrency(int64_t, const std::string& /*holder*/) {}
};

// The bar over every map keeps the old amounts until the popup that tells of the gains has gone.
void HoldWhileShown(ViewBase& popup, const DropList& gains, const std::string& holder);
