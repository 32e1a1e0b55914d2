#pragma once
#include "base/geometry.h"

// Of a country's flag on maps; black for nobody's.
inline base::Color CountryColor(int64_t country) {
    constexpr base::Color colors[] = {{0, 0, 0},     {255, 0, 0},   {0, 255, 0},  {0, 0, 255},
                                      {0, 255, 255}, {255, 0, 255}, {255, 255, 0}};
    if (country < 0) return {};
    return colors[country <= 6 ? country : 0];
}
