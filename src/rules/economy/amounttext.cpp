#include "rules/economy/amounttext.h"

#include <cmath>

#include "base/format.h"

std::string ShortAmountText(double value) {
    struct Step {
        // Values of at least `from` are rounded down to a multiple of `unit`. `shown` such units are
        // displayed as 1.
        double from, unit, shown;
        const char* format;
    };
    static constexpr Step steps[] = {{1e10, 1e8, 10, "%0.1fB"},
                                     {1e9, 1e7, 100, "%0.2fB"},
                                     {1e7, 1e5, 10, "%0.1fM"},
                                     {1e6, 1e4, 100, "%0.2fM"},
                                     {1e4, 1e2, 10, "%0.1fK"}};
    for (const Step& step : steps)
        if (value >= step.from) return base::Format(step.format, std::floor(value / step.unit) / step.shown);
    return base::NumberText(value);
}

std::string GroupedAmountText(double value) {
    if (value < 1000) return base::NumberText(value);
    std::string text = base::Format("%.0f", std::floor(value));
    for (size_t place = text.size(); place > 3;) text.insert(place -= 3, ",");
    return text;
}

std::string SoldierAmountText(double value) {
    if (value > 1e6) return base::Format("%.1fM", value / 1e6);
    if (value > 1000) return base::Format("%.1fK", value / 1000);
    return base::NumberText(std::trunc(value));
}
