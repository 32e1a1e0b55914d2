#pragma once
#include "battle/field.h"

// Templates for the fights of one field, read once each; the editor's own lookups read the files anew every
// time. The field has its former lookups back when this ends.
class KeptTables {
  public:
    explicit KeptTables(std::shared_ptr<battle::CombatField> field)
        : field_(std::move(field)), buffs_(field_->m_BuffGetter), tables_(field_->m_tables) {
        field_->m_BuffGetter = std::make_shared<battle::BuffTables>();
        field_->m_tables = std::make_shared<battle::ConfigTables>();
    }
    ~KeptTables() {
        field_->m_BuffGetter = buffs_;
        field_->m_tables = tables_;
    }
    KeptTables(const KeptTables&) = delete;
    KeptTables& operator=(const KeptTables&) = delete;

    battle::TeamInfoPtr Read(const script::Table& team) const {
        return battle::ReadTeamInfo(team, *field_->m_tables);
    }

  private:
    std::shared_ptr<battle::CombatField> field_;
    std::shared_ptr<battle::BuffGetter> buffs_;
    std::shared_ptr<battle::CombatTables> tables_;
};
