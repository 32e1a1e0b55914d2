// The barrack, which players know as the academy: the items it exchanges, and its free draws.
#pragma once
#include <map>

#include "config/shops.h"
#include "rules/records/records.h"
#include "rules/tables/config.h"

class BarrackMgr final : public ManagerBase {
  public:
    void init() override;
    config::campdraw GetLvTmpl();  // row for the player's level
    bool IsCanDecompose(int64_t itemId) const { return m_tBarrackItem.contains(itemId); }
    bool HaveFreeTimes();

    std::map<int64_t, config::badge> m_tBarrackItem;  // by item id

    const script::Methods* ScriptMethods() const override;

  private:
    std::map<int64_t, config::campdraw> levels_;
};

inline BarrackMgr& Barracks() { return GetManager<BarrackMgr>(); }
