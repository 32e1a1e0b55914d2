// Drops as the designers define them: a drop has groups of items, each with its chance.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "script/value.h"

class DropTemplates {
  public:
    explicit DropTemplates(const std::string& folder);  // reads "dropgroup.lua" and "dropitem.lua"

    // What a drop may bring, {type, param, amount, randamount, const} each; `const`: certainly. No table when
    // there is no such drop.
    script::Table Drop(int64_t id) const;  // sorted by type, param and amount
    script::Table DropInOrder(int64_t id) const;

  private:
    struct Item {
        int64_t type, param;
        double amount, randomAmount, chance;
    };
    struct Group {
        int64_t items;
        bool isChoice;  // one of its items, else each by its own chance
        double chance;
    };
    struct Entry {
        Item item;
        bool isCertain;
    };
    std::vector<Entry> Flatten(int64_t id) const;

    std::map<int64_t, std::vector<Group>> drops_;
    std::map<int64_t, std::vector<Item>> items_;
};
