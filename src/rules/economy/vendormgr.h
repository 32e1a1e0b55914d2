// What the smithy puts together from materials: runes (type 1) and artifacts (type 2).
#pragma once
#include <vector>

#include "rules/records/records.h"
#include "rules/tables/config.h"

class VendorMgr final : public ManagerBase {
  public:
    std::vector<script::Table> getVendorList(int64_t type);  // that the smithy's level allows
    script::Table getVendorTmpl(int64_t id);

    const script::Methods* ScriptMethods() const override;

  private:
};

inline VendorMgr& Vendor() { return GetManager<VendorMgr>(); }
