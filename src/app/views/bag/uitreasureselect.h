// What "bag.uitreasureselect" offers out of the bag, and for what.
#pragma once
#include "packages/mvc/viewargs.h"

struct TreasureChoice {
    bool runes = false;            // else artifacts
    script::Value current = {};    // chosen at first
    script::Function choose = {};  // takes the choice
    script::Value hero = {};       // who is to wear it
    script::Function filter = {};  // gets an artifact merged with its template, or a rune's template

    operator ViewArgs() const { return {runes ? 2 : 1, current, {}, choose, hero, filter}; }
};
