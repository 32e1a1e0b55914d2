#include "battle/random.h"

#include <cmath>

#include "battle/log.h"

namespace battle {

uint32_t Random::NextSeed(uint32_t seed) {
    if (seed == 0) seed = 1;
    seed ^= seed << 13;
    seed ^= seed >> 17;
    seed ^= seed << 5;
    return seed;
}

double Random::RandomNum(double n) {
    if (alwaysZero || !(n > 0)) return 0;
    m_nSeed = NextSeed(m_nSeed);
    const double result = std::fmod(static_cast<double>(m_nSeed), n);
    m_log.Write("random", "random %d:%f", result, n);
    return result;
}

}  // namespace battle
