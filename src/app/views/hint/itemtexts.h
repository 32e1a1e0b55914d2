#pragma once
#include <string>

#include "script/value.h"

// What a reward or a price is, in words.
struct ItemTexts {
    std::string title, description, source;
    bool hasAmount = false;
    double amount = 0;   // that the player owns
    script::Table goTo;  // the row of its source, when that leads somewhere
};
// The type counts as it is; tooltips of rewards ask for its root type.
ItemTexts DescribeItem(int64_t type, int64_t param);
