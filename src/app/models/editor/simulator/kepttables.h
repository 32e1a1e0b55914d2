#pragma once
#include "app/models/editor/simulator.h"
#include "rules/army/fieldtables.h"

// While an instance exists, the simulator's fights read each template only once. The editor's own lookups
// read the files every time.
class KeptTables {
  public:
    KeptTables() {
        Simulator().setup.buffs = buffs_;
        Simulator().setup.tables = std::make_shared<FieldTables>(true);
    }
    ~KeptTables() {
        battle::FightSetup& setup = Simulator().setup;
        if (setup.buffs != buffs_) return;  // another run has replaced the tables
        setup.buffs = nullptr;
        setup.tables = std::make_shared<FieldTables>();
    }
    KeptTables(const KeptTables&) = delete;
    KeptTables& operator=(const KeptTables&) = delete;

  private:
    const std::shared_ptr<battle::BuffGetter> buffs_ = std::make_shared<battle::BuffTables>();
};
