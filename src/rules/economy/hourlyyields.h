// Yields per hour, which many screens show.
#pragma once
#include <cmath>

#include "config/city.h"

// `amount` comes every `seconds`. The result isn't rounded, since some screens show fractions.
inline double PerHour(double amount, double seconds) { return seconds > 0 ? amount * 3600 / seconds : 0; }

// The yield of a producer in the city. `level` is its row for a level.
inline double ProducerYield(const config::producer& level) {
    return std::floor(PerHour(level.buildAmt(), static_cast<double>(level.buildTime())));
}
