#pragma once
#include <string>

#include "config/equipment.h"

// Texts that describe a reward or a price.
struct ItemTexts {
    std::string title, description, source;
    bool hasAmount = false;
    double amount = 0;        // amount that the player owns
    config::itemsource goTo;  // leads to the source, if there is a way
};
// Describes a reward or a price. `type` isn't converted to its root type (GetRootDropType): tooltips of
// rewards do this themselves.
ItemTexts DescribeItem(int64_t type, int64_t param);
