// Arguments of "bag.uitreasureselect", the popup for selecting an artifact or a rune.
#pragma once
#include "packages/mvc/viewargs.h"

struct TreasureChoice {
    bool runes = false;  // runes instead of artifacts
    script::Value current = {};  // initial selection
    script::Function choose = {};  // gets the selected entry
    script::Value hero = {};  // the hero that will wear it
    script::Function filter = {};  // gets an artifact merged with its template, or a rune's template

    operator ViewArgs() const { return {runes ? 2 : 1, current, {}, choose, hero, filter}; }
};
