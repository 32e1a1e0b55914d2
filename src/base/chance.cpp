#include "base/chance.h"

#include "base/clock.h"

std::mt19937& base::RandomGenerator() {
    // Tests replace the clock and so always get the same seed.
    static std::mt19937 generator(static_cast<uint32_t>(TheClock().DeviceTime()));
    return generator;
}
