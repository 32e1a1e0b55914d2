// Camps on the world maps that sell soldiers. Their stock is renewed at intervals.
#pragma once
#include "config/lands.h"
#include "record/names/world.h"
#include "rules/records/records.h"
#include "rules/tables/config.h"

class BootCampManager final : public ManagerBase {
  public:
    config::camp GetBootCampTmpl(int64_t id) { return Config<config::camp>(id); }
    int64_t GetMaxAmount(int64_t building);  // soldiers for sale
    int64_t CampToRestock();  // first building whose stock is due for renewal; 0 if none

  private:
    config::camp CampTmplOf(int64_t building);
    static bool IsDue(const record::bootcamp& record, const config::camp& tmpl);
};

inline BootCampManager& BootCamps() { return GetManager<BootCampManager>(); }
