// Types of rewards and prices.
#pragma once
#include <cstdint>
#include <vector>

#include "script/value.h"

namespace DROP_TYPE {
enum : int64_t {
    Currency = 1,
    Hero = 2,
    Soldier = 3,
    Item = 4,
    HomeSoldier = 5,
    Plot = 6,
    TeamSoldier = 11,
    PlayerXP = 13,
    TeamHeroXP = 20,
    TeamHeroEXP = 21,
    HeroSoul = 23,
    WarjoinerDevote = 26,
    WarDevote = 1001,
    SoldierCost = 1002,
    Guwu = 1004
};
}

// A type consists of the kind in the low 16 bits and a subtype in the next 8 bits, which the server uses.
inline int64_t GetRootDropType(int64_t type) { return type & 0xffff; }
inline int64_t GetSubDropType(int64_t type) { return (type >> 16) & 0xff; }

struct Drop {
    int64_t type = 0, param = 0;
    double amount = 0;
    double randamount = 0;  // additional random part; used only in config lists
    bool fixed = false;     // "const" in config lists: is always given

    Drop() {}
    Drop(int64_t type, int64_t param, double amount) : type(type), param(param), amount(amount) {}
    explicit Drop(const script::Table& row);  // {type, param, amount or value}
    operator script::Value() const;
    bool operator==(const Drop&) const = default;
};
using DropList = std::vector<Drop>;

Drop ReadFlatDrop(const script::Table& row);  // {droptype, dropparam, dropamount}
DropList ReadDrops(const script::Table& list);  // also accepts a single reward
// Reads numbered columns of a row. For example, "droptype", "dropparam" and "dropamount" read droptype1,
// dropparam1, dropamount1, droptype2 ...
DropList ReadNumberedDrops(const script::Table& row, const char* type, const char* param, const char* amount);
script::Value ToValue(const DropList& list);
