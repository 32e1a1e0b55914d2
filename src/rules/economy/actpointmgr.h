// Currencies that regenerate over time, and the price for buying more of them.
#pragma once
#include <map>
#include <optional>

#include "config/shops.h"
#include "rules/records/records.h"
#include "rules/tables/config.h"

class ActPointMgr final : public ManagerBase {
  public:
    void init() override;
    config::recovery GetRecoverTmpl(int64_t currency);
    struct Amount {
        double now;
        std::optional<int64_t> nextTime;  // time of the next regeneration; empty if there is none
        operator script::Results() const {
            return {now, nextTime ? script::Value(*nextTime) : script::Value()};
        }
    };
    std::optional<Amount> GetCurrentActPoint(int64_t currency);  // empty if the currency doesn't regenerate
    config::recoverypurchase GetBuyTmpl(int64_t currency, int64_t bought);
    struct Offer {
        config::recoverypurchase row;
        int64_t bought;  // purchases made today
        operator script::Results() const { return {row, bought}; }
    };
    std::optional<Offer> GetCurrentActPointBuyTmpl(int64_t currency);

    const script::Methods* ScriptMethods() const override;

  private:
    std::map<int64_t, config::recovery> recover_;
    // Rows with the price of the next purchase, by currency and by number of purchases made today.
    std::map<int64_t, std::map<int64_t, config::recoverypurchase>> buy_;
};

inline ActPointMgr& ActPoints() { return GetManager<ActPointMgr>(); }
