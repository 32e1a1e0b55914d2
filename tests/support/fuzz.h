// Tests that try what nobody thinks of. FUZZ_SECONDS=300 runs them longer; a failure prints the seed that FUZZ_SEED repeats.
#pragma once
#include <gtest/gtest.h>

#include <functional>

#include "base/clock.h"

// One seed after the other until the time is over, or one fails.
inline void ForSeeds(const std::function<void(unsigned seed)>& attempt) {
    const auto variable = [](const char* name) {
        const char* value = std::getenv(name);
        return value ? std::atof(value) : 1;
    };
    const auto now = [] { return base::Clock().Monotonic(); };
    const double end = now() + variable("FUZZ_SECONDS");
    auto seed = static_cast<unsigned>(variable("FUZZ_SEED"));
    do {
        SCOPED_TRACE("FUZZ_SEED=" + std::to_string(seed));
        attempt(seed++);
    } while (now() < end && !testing::Test::HasFailure());
}
