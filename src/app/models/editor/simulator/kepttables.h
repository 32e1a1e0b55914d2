#pragma once
#include "app/models/editor/simulator.h"
#include "rules/army/fieldtables.h"

// While an instance exists, the simulator's field reads each template only once. The editor's own lookups
// read the files every time.
class KeptTables {
  public:
    KeptTables() : field_(Simulator().m_tField) {
        field_->m_BuffGetter = std::make_shared<battle::BuffTables>();
        field_->m_tables = std::make_shared<FieldTables>(true);
    }
    // Sets the default tables instead of the previous ones, since another run may
    // have replaced those meanwhile.
    ~KeptTables() {
        FieldPtr usual = CombatSimulator::NewField();
        field_->m_BuffGetter = usual->m_BuffGetter;
        field_->m_tables = usual->m_tables;
    }
    KeptTables(const KeptTables&) = delete;
    KeptTables& operator=(const KeptTables&) = delete;

  private:
    FieldPtr field_;
};
