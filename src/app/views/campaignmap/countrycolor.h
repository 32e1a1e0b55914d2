#pragma once
#include "base/geometry.h"

// Of a country's flag; dark for nobody's.
inline base::Color CountryColor(int64_t country) {
    constexpr base::Color colors[] = {{46, 56, 76},   {224, 97, 74},   {90, 166, 214}, {108, 191, 116},
                                      {242, 187, 74}, {166, 120, 221}, {247, 236, 211}};
    if (country < 0) return {};
    return colors[country <= 6 ? country : 0];
}
