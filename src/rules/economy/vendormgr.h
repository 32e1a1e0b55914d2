// What the smithy puts together from materials: runes (type 1) and artifacts (type 2).
#pragma once
#include <vector>

#include "rules/economy/cost.h"
#include "rules/records/records.h"
#include "rules/tables/config.h"

class VendorMgr final : public ManagerBase {
  public:
    std::vector<script::Table> getVendorList(int64_t type);  // that the smithy's level allows
    script::Table getVendorTmpl(int64_t id);
    static constexpr int columns = 10;
    static Cost CostOf(const script::Table& row,
                       int column);  // type 0: none; the first is the price in stones

    const script::Methods* ScriptMethods() const override;
};

inline VendorMgr& Vendor() { return GetManager<VendorMgr>(); }
