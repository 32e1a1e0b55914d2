// Items that the smithy makes from materials: runes (type 1) and artifacts (type 2).
#pragma once
#include <vector>

#include "config/names/equipment.h"
#include "rules/economy/cost.h"
#include "rules/records/records.h"
#include "rules/tables/config.h"

class VendorMgr final : public ManagerBase {
  public:
    std::vector<config::exchange> getVendorList(int64_t type);  // limited to the smithy's level
    config::exchange getVendorTmpl(int64_t id);
    static constexpr int columns = 10;
    // A price with type 0 means that the column is empty. The first column is the price in stones.
    static Cost CostOf(const script::Table& row, int column);

    const script::Methods* ScriptMethods() const override;
};

inline VendorMgr& Vendor() { return GetManager<VendorMgr>(); }
