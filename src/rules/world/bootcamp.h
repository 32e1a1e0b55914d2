// Camps on the world maps that sell soldiers. Their stock is renewed at intervals.
#pragma once
#include "record/names/world.h"
#include "rules/records/records.h"
#include "rules/tables/config.h"

class BootCampManager final : public ManagerBase {
  public:
    script::Table GetBootCampTmpl(int64_t id) { return Config("worldmap/bootcamp", id); }
    int64_t GetMaxAmount(int64_t building);  // soldiers for sale
    int64_t CampToRestock();  // first building whose stock is due for renewal; 0 if none

  private:
    script::Table CampTmplOf(int64_t building);
    static bool IsDue(const record::bootcamp& record, const script::Table& tmpl);
};

inline BootCampManager& BootCamps() { return GetManager<BootCampManager>(); }
