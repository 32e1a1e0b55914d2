#pragma once
#include "app/models/editor/simulator.h"

// While this lives, the simulator's field reads each template once; the editor's own lookups read the files
// anew every time.
class KeptTables {
  public:
    KeptTables() : field_(Simulator().m_tField) {
        field_->m_BuffGetter = std::make_shared<battle::BuffTables>();
        field_->m_tables = std::make_shared<battle::ConfigTables>();
    }
    ~KeptTables() {  // another run may have replaced them meanwhile
        FieldPtr usual = CombatSimulator::NewField();
        field_->m_BuffGetter = usual->m_BuffGetter;
        field_->m_tables = usual->m_tables;
    }
    KeptTables(const KeptTables&) = delete;
    KeptTables& operator=(const KeptTables&) = delete;

  private:
    FieldPtr field_;
};
