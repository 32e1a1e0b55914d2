// Camps on the world maps that sell soldiers, a new lot every so often.
#pragma once
#include "app/models/support/config.h"
#include "app/models/support/records.h"

class BootCampManager final : public ManagerBase {
  public:
    script::Table GetBootCampTmpl(int64_t id) { return camps_.Get(id); }
    int64_t GetMaxAmount(int64_t building);  // soldiers on offer
    void RefreshSoldier();                   // asks for a new lot in the first camp where one is due

  private:
    script::Table TmplOf(int64_t building);
    static bool IsDue(const Record& record, const script::Table& tmpl);
    Templates camps_{"worldmap/bootcamp"};
};

inline BootCampManager& BootCamps() { return GetManager<BootCampManager>(); }
