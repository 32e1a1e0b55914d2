#include "base/chance.h"

#include "base/clock.h"

std::mt19937& base::Chance() {
    // Tests replace the clock and so always get the same seed.
    static std::mt19937 generator(static_cast<uint32_t>(TheClock().Device()));
    return generator;
}
