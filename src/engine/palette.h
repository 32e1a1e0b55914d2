#pragma once
#include <optional>
#include <string_view>

#include "base/geometry.h"

namespace engine {

// "#rrggbb", "#rrggbbaa", or a colour of the art kit by its name ("gold", docs/art.md).
// Empty for anything else.
std::optional<base::Color> ReadColor(std::string_view text);
// A colour of the art kit by its name. An unknown name is logged and gives white.
base::Color PaletteColor(std::string_view name);

bool IsDark(base::Color color);  // hard to read on the dark panels

}  // namespace engine
