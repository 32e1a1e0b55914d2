// Random numbers for everything except battles, which have their own seeds.
#pragma once
#include <algorithm>
#include <random>
#include <vector>

namespace base {

std::mt19937& RandomGenerator();

inline int RandomBetween(int least, int most) {
    return std::uniform_int_distribution(least, std::max(least, most))(RandomGenerator());
}
inline float RandomBetween(float least, float most) {
    return std::uniform_real_distribution(least, most)(RandomGenerator());
}

template <class T>
const T& RandomElement(const std::vector<T>& choices) {
    return choices[std::uniform_int_distribution<size_t>(0, choices.size() - 1)(RandomGenerator())];
}

}  // namespace base
