#include "base/chance.h"

#include "base/clock.h"

std::mt19937& base::Chance() {
    static std::mt19937 generator(static_cast<uint32_t>(TheClock().Device()));  // the same in each test
    return generator;
}
