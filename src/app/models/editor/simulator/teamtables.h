// Parts of the teams that the simulator creates, in the format that rules/army/combatteammgr.h describes.
#pragma once
#include <vector>

#include "config/soldiers.h"
#include "rules/tables/attributemap.h"
#include "rules/tables/config.h"

void CopyFields(const script::Table& from, script::Table to);
script::Table SkillRow(const script::Table& tmpl, double level, int64_t pos = 0);

// A hero's skills, sorted by place.
class PlacedSkills {
  public:
    void Add(const script::Table& tmpl, double level, int64_t pos) {
        rows_.push_back(SkillRow(tmpl, level, pos));
    }
    script::Table List() const;

  private:
    std::vector<script::Table> rows_;
};

struct StackTable {
    config::soldiertype tmpl;
    int star = 0, level = 1;
    AttributeMap attributes;
    double count = 0;
    int sort = 0;
};
// Adds the skills that are open at the stack's star and don't depend on other soldiers.
script::Table StackRow(const StackTable& stack);

script::Table TeamTable(const script::Table& hero, const script::Table& soldiers);
