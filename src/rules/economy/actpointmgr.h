// Currencies that grow back with time, and what more of them costs.
#pragma once
#include <map>
#include <optional>

#include "rules/records/records.h"
#include "rules/tables/config.h"

class ActPointMgr final : public ManagerBase {
  public:
    void init() override;
    script::Table GetRecoverTmpl(int64_t currency);
    struct Amount {
        double now;
        std::optional<int64_t> nextTime;  // of the next point, while more are to come
        operator script::Results() const {
            return {now, nextTime ? script::Value(*nextTime) : script::Value()};
        }
    };
    std::optional<Amount> GetCurrentActPoint(int64_t currency);  // none for a currency that doesn't grow back
    script::Table GetBuyTmpl(int64_t currency, int64_t bought);
    struct Offer {
        script::Table row;
        int64_t bought;  // purchases made today
        operator script::Results() const { return {row, bought}; }
    };
    std::optional<Offer> GetCurrentActPointBuyTmpl(int64_t currency);

    const script::Methods* ScriptMethods() const override;

  private:
    std::map<int64_t, script::Table> recover_;
    std::map<int64_t, std::map<int64_t, script::Table>> buy_;  // by currency and purchases made today
};

inline ActPointMgr& ActPoints() { return GetManager<ActPointMgr>(); }
