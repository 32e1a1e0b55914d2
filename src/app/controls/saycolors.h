// Colours of what numbers and names say, readable on dark panels.
#pragma once
#include "base/geometry.h"

constexpr base::Color enoughColor{134, 214, 142}, lackingColor{255, 138, 117}, warningColor{242, 187, 74};
constexpr base::Color fullStorageTint{193, 59, 56};
