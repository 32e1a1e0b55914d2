// Drops as designers define them: a drop has groups of items, each with a chance.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "script/value.h"

class DropTemplates {
  public:
    explicit DropTemplates(const std::string& folder);  // reads "dropgroup.lua" and "dropitem.lua"

    // Return the possible items of a drop, each as {type, param, amount, randamount, const}; `const` means
    // that the item is certain. Return an empty handle if there is no such drop.
    script::Table Drop(int64_t id) const;  // sorted by type, param and amount
    script::Table DropInOrder(int64_t id) const;

  private:
    struct Item {
        int64_t type, param;
        double amount, randomAmount, chance;
    };
    struct Group {
        int64_t items;
        bool isChoice;  // drops one of its items; otherwise each item has its own chance
        double chance;
    };
    struct Entry {
        Item item;
        bool isCertain;
    };
    std::vector<Entry> FlattenDropGroups(int64_t id) const;

    std::map<int64_t, std::vector<Group>> drops_;
    std::map<int64_t, std::vector<Item>> items_;
};
