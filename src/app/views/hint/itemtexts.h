#pragma once
#include <string>

#include "script/value.h"

// Texts that describe a reward or a price.
struct ItemTexts {
    std::string title, description, source;
    bool hasAmount = false;
    double amount = 0;   // amount that the player owns
    script::Table goTo;  // table row that leads to the source, if there is one
};
// Describes a reward or a price. `type` isn't converted to its root type (GetRootDropType): tooltips of
// rewards do this themselves.
ItemTexts DescribeItem(int64_t type, int64_t param);
