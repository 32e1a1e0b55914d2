// Helpers for building a TeamInfo.
#pragma once
#include <string>
#include <vector>

#include "script/value.h"

// The `pos` of a hero's skill shows where the skill comes from. For a learned skill, `pos` is the number of
// its slot, starting at 1. Every other source has its own range, which starts at the value below.
namespace SKILL_POS {
enum { LEARNED = 0, TALENT = 256, EQUIPMENT = 512, EXCLUSIVE = 768, ROLLED_TALENT = 1024 };
constexpr int64_t SourceOf(int64_t pos) { return pos / TALENT * TALENT; }
}  // namespace SKILL_POS

class SkillList {
  public:
    void Add(int64_t tmplId, double level, int64_t pos);  // ignores a skill without a template
    script::Table Unsorted() const;
    script::Table Sorted() const;  // by template id, then by `pos`

  private:
    struct Entry {
        int64_t id, pos;
        script::Table table;
    };
    std::vector<Entry> entries_;
};

struct SoldierStack {
    int64_t tmplId, star;
    double level, count;
    int64_t sort, initpos;
    bool withPlayerBonuses = false;  // include bonuses from the player's buildings and other soldier types
};
script::Table BuildSoldierEntry(const SoldierStack& stack);
