// Parts of a TeamInfo.
#pragma once
#include <string>
#include <vector>

#include "script/value.h"

// Skills of a hero by where they come from: learned ones at their own places from 1, then these.
namespace SKILL_POS {
enum { LEARNED = 0, TALENT = 256, EQUIPMENT = 512, EXCLUSIVE = 768, ROLLED_TALENT = 1024 };
constexpr int64_t SourceOf(int64_t pos) { return pos / TALENT * TALENT; }
}  // namespace SKILL_POS

class SkillList {
  public:
    void Add(int64_t tmplId, double level, int64_t pos);  // a skill without a template is left out
    script::Table Unsorted() const;
    script::Table Sorted() const;  // by template id, then place

  private:
    struct Entry {
        int64_t id, pos;
        script::Table table;
    };
    std::vector<Entry> entries_;
};

struct StackOf {
    int64_t tmplId, star;
    double level, count;
    int64_t sort, initpos;
    bool players = false;  // with what the player's buildings and other soldiers add
};
script::Table SoldierEntry(const StackOf& stack);
