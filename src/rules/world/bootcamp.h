// Camps on the world maps that sell soldiers, a new lot every so often.
#pragma once
#include "rules/records/records.h"
#include "rules/tables/config.h"

class BootCampManager final : public ManagerBase {
  public:
    script::Table GetBootCampTmpl(int64_t id) { return Config("worldmap/bootcamp", id); }
    int64_t GetMaxAmount(int64_t building);  // soldiers on offer
    int64_t DueCamp();                       // the first building where a new lot is due, 0

  private:
    script::Table TmplOf(int64_t building);
    static bool IsDue(const Record& record, const script::Table& tmpl);
};

inline BootCampManager& BootCamps() { return GetManager<BootCampManager>(); }
